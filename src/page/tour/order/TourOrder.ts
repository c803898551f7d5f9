import { askBeforeLeaving } from '@/app/feedback/askBeforeLeaving'
import { renewDay } from '@/booking/calendar/renewDay'
import { CouponChoice } from '@/booking/coupon/CouponChoice'
import { priceOn } from '@/booking/datePrice'
import { checkTravellers, TravellerChoice } from '@/booking/form/TravellerChoice'
import { type Payment, payOrder } from '@/booking/pay/payOrder'
import { type ComboTerms, tourTotal } from '@/booking/promotion/comboPrice'
import type { Entry } from '@/navigation/Entry'
import { Reactive } from '@/navigation/Reactive'
import type { DatePrice } from '@/service/api/common'
import type { PromotionOrder } from '@/service/api/promotion'
import type { TourChoice } from '@/service/api/tour'
import type { BaseModel } from '@/service/model/BaseModel'
import { ProductType } from '@/service/model/kinds'

/** What the form has gathered. */
export type FilledForm = Omit<PromotionOrder, 'combo_offer_id' | 'pay_config_id' | 'shown_amount'>

/** What was chosen, and what differs between the ways in which a tour is sold. */
export interface Sale extends TourChoice {
  /** Of adults, and of children. */
  readonly most?: number
  /** Without it only the coupons are offered that hold for every tour. */
  readonly couponProductId?: number
  readonly terms?: ComboTerms
  /** Comes after the test of the travellers. */
  check?(): string | undefined
  /** All days on which the line can be had. */
  days(): Promise<BaseModel<DatePrice[]>>
  /** It's called at the tap on the button, and what it returns orders just that. */
  request(form: FilledForm): Payment['request']
}

/** The order form of a tour; shown by `TourOrderView`. */
export class TourOrder extends Reactive {
  adultNum: number
  childNum: number
  remark = ''

  readonly travellers = new TravellerChoice()
  readonly coupon = new CouponChoice(() => ({
    type: ProductType.tour,
    id: this.sale.couponProductId,
    total: this.totalPrice,
  }))

  constructor(
    private readonly page: Entry,
    readonly sale: Sale,
  ) {
    super()
    this.adultNum = sale.isChild ? 0 : 1
    this.childNum = sale.isChild ? 1 : 0
    void this.travellers.load()
    askBeforeLeaving(page)
    renewDay(sale.dateData, sale.days)
  }

  /** Nothing for those who can't be booked on that day. */
  get adultPrice(): number | null {
    return priceOn(this.sale.dateData)
  }

  get childPrice(): number | null {
    return this.sale.packageInfo.is_children === 1 ? priceOn(this.sale.dateData, true) : null
  }

  get totalPrice(): number {
    const { isChild, terms = {} } = this.sale
    const adults = { price: this.adultPrice ?? 0, count: this.adultNum }
    const children = { price: this.childPrice ?? 0, count: this.childNum }
    return isChild ? tourTotal(children, adults, terms) : tourTotal(adults, children, terms)
  }

  get complaint(): string | undefined {
    return checkTravellers(this.travellers.chosen, this.adultNum, this.childNum) ?? this.sale.check?.()
  }

  fill(values: Partial<Pick<TourOrder, 'adultNum' | 'childNum' | 'remark'>>): void {
    Object.assign(this, values)
  }

  toPay() {
    const { packageInfo, dateData } = this.sale
    return payOrder({
      from: this.page,
      type: ProductType.tour,
      check: () => this.complaint,
      amount: this.coupon.realPrice,
      request: this.sale.request({
        price_id: dateData.id ?? 0,
        child_number: this.childNum,
        adult_number: this.adultNum,
        remark: this.remark,
        user_coupon_id: this.coupon.chosen?.id,
        members: this.travellers.ids,
        shown_travellers: this.travellers.papers,
      }),
      logAs: { id: packageInfo.id },
      replacesPage: true,
    })
  }
}
