import { unitPriceOf } from '../../../src/booking/variant.ts'
import type { DeliveryAddress } from '../../../src/service/api/address.ts'
import type { Parcel } from '../../../src/service/api/shop.ts'
import { multiplyAmount } from '../../../src/util/money.ts'
import type { Whole } from '../../base/endpoint.ts'
import { type Article, findArticle } from './catalogue.ts'

/** What an order keeps. Later changes of the goods or of the address book don't reach it. */
export interface Purchase {
  readonly article: Omit<Article, 'inventory'>
  readonly number: number
  readonly address: DeliveryAddress
  /** Once it is sent. */
  readonly parcel?: Whole<Parcel>
}

export function draftOf(articleId: number, number: number, address: DeliveryAddress) {
  const { ware, article } = findArticle(articleId)
  const { inventory: _, ...kept } = article
  const details: Purchase = { article: kept, number, address }
  return { product_id: ware.id, title: ware.name, total: multiplyAmount(unitPriceOf(article), number), details }
}
