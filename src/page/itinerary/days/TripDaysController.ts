import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { FoldingDay } from './FoldingDay'

export class TripDaysController extends Controller<'/trip/tripDays'> {
  readonly orderSn = this.entry.argument

  /** Each answer brings new days, folded and without their events. */
  readonly dayList = new Loader(async () => {
    const answer = await MainService.tripDays({ order_sn: this.orderSn })
    if (answer.code !== SUCCESS) return answer
    const days = answer.data?.map((day) => new FoldingDay(day, this.orderSn))
    return { ...answer, data: days?.length ? days : null }
  })

  override onInit() {
    void this.dayList.refresh()
  }
}
