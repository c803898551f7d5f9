import { Controller } from '@/navigation/controller'
import type { RideCard, RideInfo } from '@/service/api/ride'
import type { RideChoice } from '../choice/RideOptionChoice'
import type { RideKind } from '../kinds'
import { RideOrderForm } from './RideOrderForm'

export interface RideOrderFormArgument extends RideChoice {
  readonly kind: RideKind
  readonly product: RideInfo
}

const MOST = 99

/** The order form of a ferry or transfer at its everyday price. */
export class RideOrderFormController extends Controller<'/RideReserve'> {
  readonly choice = this.entry.argument
  readonly form = new RideOrderForm(this.entry, {
    ...this.choice,
    most: MOST,
    couponProductId: this.choice.product.id,
    days: () => this.choice.kind.days(this.choice.product.id, this.choice.lineId),
    request: this.choice.kind.request,
  })

  /**
   * What the form shows of the product. Once the details of a transfer's line are loaded, they take precedence over
   * those of the product.
   */
  get shown(): RideCard {
    const { product } = this.choice
    const line = this.form.line.data
    return { ...product, ...line, name: line?.name || product.name, thumbnails: line?.thumbnails ?? product.thumbnails }
  }

  get chatProduct(): Record<string, unknown> {
    const { isTransfer, unitPrice } = this.form
    return { ...this.shown, ...(isTransfer && { price: unitPrice }), orderType: this.choice.kind.orderType }
  }
}
