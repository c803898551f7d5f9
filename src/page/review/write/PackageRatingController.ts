import { ReviewDraft } from '@/component/review/form/ReviewDraft'
import { Controller } from '@/navigation/controller'
import { cardOf, reviewedProducts } from './reviewedProducts'

export class PackageRatingController extends Controller<'/order/packageRating'> {
  readonly order = this.entry.argument
  private readonly product = reviewedProducts[this.order.product_type]
  readonly title = `${this.product?.label ?? '包船'}评价`
  readonly card = cardOf(this.order)

  readonly draft = new ReviewDraft({
    about: `order ${this.order.id}`,
    post: (review) => this.product?.post({ order_id: this.order.id ?? 0, ...review }, this.order),
    sent: () => this.entry.close(),
  })
}
