import { navigator } from '@/navigation/Navigator'
import type { Way } from '@/navigation/pages'
import type { OrderKey } from '@/service/api/order'
import { ProductType } from '@/service/model/kinds'

export interface OrderLink extends OrderKey {
  /** The order is opened from the invoice pages, and so offers no way to them. */
  tag?: 'invoice'
  /** Only for a custom trip: its page needs this instead of the order's id. */
  product_id?: number
}

/** The products whose orders have a page of their own. */
const ownPages: Partial<Record<ProductType, (order: OrderKey, productId: number) => Way>> = {
  [ProductType.flight]: (order) => ['/PlaneOrderInfo', order],
  [ProductType.goods]: ({ order_id }) => ['/home/shop/goodsOrderInfo', order_id],
  [ProductType.visa]: (order) => ['/VisaOrderInfo', order],
  [ProductType.customTrip]: (_, id) => ['/home/jp/custom_travel/customTravelOrderDetail', id],
}

/** Opens the page of an order, whatever was bought. */
export function openOrder(link: OrderLink): Promise<unknown> {
  const { type, order_id, product_id = 0 } = link
  return navigator.follow(ownPages[type]?.({ type, order_id }, product_id) ?? ['/me/orderInfo', link])
}
