import { navigator } from '@/navigation/Navigator'
import type { OrderKey } from '@/service/api/order'
import { ProductType } from '@/service/model/kinds'

export interface OrderLink extends OrderKey {
  /** The order is opened from the invoice pages, and so offers no way to them. */
  tag?: 'invoice'
  /** Only for a custom trip: its page needs this instead of the order's id. */
  product_id?: number
}

/** Opens the page of an order, whatever was bought. */
export function openOrder(link: OrderLink): Promise<void> {
  const { type, order_id, product_id = 0 } = link
  if (type === ProductType.flight) return navigator.open('/PlaneOrderInfo', { type, order_id })
  if (type === ProductType.goods) return navigator.open('/home/shop/goodsOrderInfo', order_id)
  if (type === ProductType.visa) return navigator.open('/VisaOrderInfo', { type, order_id })
  if (type === ProductType.customTrip)
    return navigator.open('/home/jp/custom_travel/customTravelOrderDetail', product_id)
  return navigator.open('/me/orderInfo', link)
}
