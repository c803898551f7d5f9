import { Loader } from '@/app/state/Loader'
import { Controller, findController } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { TripDaysController } from './TripDaysController'

/** A link names only the day: the trip is the one whose days are open below. */
export class TripInfoController extends Controller<'/trip/tripInfo'> {
  readonly day = (this.entry.argument ?? 0) + 1
  readonly orderSn = findController(TripDaysController)?.orderSn
  readonly eventList = new Loader(() => MainService.tripInfo({ order_sn: this.orderSn ?? '', day: this.day }))

  override onInit() {
    if (this.orderSn) void this.eventList.refresh()
  }
}
