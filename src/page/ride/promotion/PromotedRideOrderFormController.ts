import { unitPrices } from '@/booking/promotion/comboPrice'
import { OrderedGift } from '@/booking/promotion/gift/OrderedGift'
import { chatProductOf, refetchedOffer } from '@/booking/promotion/sale'
import { Controller } from '@/navigation/controller'
import type { RideInfo } from '@/service/api/ride'
import type { FilledForm, RideKind } from '../kinds'
import { RideOrderForm } from '../order-form/RideOrderForm'
import type { PromotedRideChoice } from './PromotedRideOptionChoice'
import type { RideOffer, RidePromotion } from './promotions'

export interface PromotedRideOrderFormArgument extends PromotedRideChoice {
  readonly kind: RideKind
  readonly promotion: RidePromotion
  readonly offer: RideOffer
  readonly product: RideInfo
}

/** The order form of a ferry or transfer in a promotion. */
export class PromotedRideOrderFormController extends Controller<'/PromotedRideReserve'> {
  readonly choice = this.entry.argument
  readonly chatProduct = chatProductOf(
    this.choice.offer,
    this.choice.kind.promotedOrderTypes[this.choice.promotion.type],
  )
  private readonly picked = this.choice.gifts.map((gift) => new OrderedGift(gift, this.entry))
  private readonly offer = refetchedOffer(this.choice.offer, () => this.choice.promotion.detail(this.choice.offer.id))

  readonly form: RideOrderForm = new RideOrderForm(this.entry, {
    ...this.choice,
    lineId: this.choice.line.id,
    number: 1,
    most: this.choice.promotion.most,
    terms: () => this.choice.promotion.termsOf(this.offer()),
    check: () => (this.gifts.some((gift) => gift.lacksTextBesideRide) ? '请填写赠品接送机信息' : undefined),
    otherDays: () => this.gifts.map(({ day }) => day),
    days: () => this.choice.promotion.days(this.choice.offer.id, this.choice.line.id),
    request: (form) => this.createOrder(form),
  })

  get gifts(): OrderedGift[] {
    return this.picked.filter(({ isOffSale }) => !isOffSale)
  }

  get unitPrices(): number[] {
    return unitPrices(this.form.units, this.form.terms)
  }

  private createOrder({ order: { number, ...order }, productId, day, ends }: FilledForm) {
    const { promotion, offer } = this.choice
    const ids = { combo_offer_id: offer.id, package_id: productId, price_id: day.id ?? 0 }
    const giveaway = this.gifts.map((gift) => gift.besideRide)
    return promotion.pay({ ...ids, adult_number: number, child_number: 0, ...order, ...ends }, giveaway)
  }
}
