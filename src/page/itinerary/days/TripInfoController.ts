import { Loader } from '@/app/state/Loader'
import { Controller, findController } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { TripDaysController } from './TripDaysController'

/**
 * One day of a trip, which a link opens. The link names only the day, so the trip is taken from the page below, which
 * lists its days.
 */
export class TripInfoController extends Controller<'/trip/tripInfo'> {
  readonly day = (this.entry.argument ?? 0) + 1
  readonly orderSn = findController(TripDaysController)?.orderSn
  readonly eventList = new Loader(() => MainService.tripInfo({ order_sn: this.orderSn ?? '', day: this.day }))

  override onInit() {
    if (this.orderSn) void this.eventList.refresh()
  }
}
