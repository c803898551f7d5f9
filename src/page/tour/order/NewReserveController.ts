import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { CardKind } from '@/service/model/kinds'
import { TourOrder } from './TourOrder'

/** The order form of a tour at its everyday price. */
export class NewReserveController extends Controller<'/NewReserve'> {
  private readonly choice = this.entry.argument

  readonly goods = { ...this.choice.packageInfo, orderType: CardKind.tour }
  readonly order = new TourOrder(this.entry, {
    ...this.choice,
    couponProductId: this.choice.packageInfo.id,
    days: () => {
      const { packageInfo, lineData } = this.choice
      return MainService.packageDatePrice({ pid: packageInfo.id, line_id: lineData.id })
    },
    request: ({ price_id: _, adult_number: __, child_number: ___, ...order }, date) =>
      MainService.pay({ ...order, meal_id: this.choice.lineData.id, date, tips: [] }),
  })
}
