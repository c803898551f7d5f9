import { CouponChoice } from '@/booking/coupon/CouponChoice'
import { priceOn } from '@/booking/datePrice'
import { checkTravellers, TravellerChoice } from '@/booking/form/TravellerChoice'
import { payOrder } from '@/booking/pay/payOrder'
import { Controller } from '@/navigation/controller'
import { ProductType } from '@/service/kinds'
import * as MainService from '@/service/MainService'
import { addAmounts, multiplyAmount } from '@/util/money'

export class NewReserveController extends Controller<'/NewReserve'> {
  readonly packageInfo = this.entry.argument.packageInfo
  readonly lineData = this.entry.argument.lineData
  readonly dateData = this.entry.argument.dateData

  /** Nothing for those who can't be booked on that day. */
  readonly adultPrice = priceOn(this.dateData)
  readonly childPrice = this.packageInfo.is_children === 1 ? priceOn(this.dateData, true) : null

  adultNum = this.entry.argument.isChild ? 0 : 1
  childNum = this.entry.argument.isChild ? 1 : 0
  remark = ''

  readonly travellers = new TravellerChoice()
  readonly coupon = new CouponChoice(() => ({
    type: ProductType.tour,
    id: this.packageInfo.id,
    total: this.totalPrice,
  }))

  get totalPrice(): number {
    return addAmounts(multiplyAmount(this.adultPrice, this.adultNum), multiplyAmount(this.childPrice, this.childNum))
  }

  override onInit() {
    void this.travellers.load()
  }

  toPay(): Promise<boolean> {
    return payOrder({
      from: this.entry,
      type: ProductType.tour,
      check: () => checkTravellers(this.travellers.chosen, this.adultNum, this.childNum),
      amount: () => this.coupon.realPrice,
      request: (way) =>
        MainService.pay({
          user_coupon_id: this.coupon.chosen?.id,
          meal_id: this.lineData.id,
          date: this.dateData.date,
          members: this.travellers.ids,
          tips: [],
          remark: this.remark,
          pay_config_id: way.id,
        }),
      logAs: { id: this.packageInfo.id },
      replacesPage: true,
    })
  }
}
