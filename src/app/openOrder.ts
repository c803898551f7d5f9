import { navigator } from '@/navigation/Navigator'
import type { Way } from '@/navigation/pages'
import type { OrderKey } from '@/service/api/order'
import { ProductType } from '@/service/kinds'

export interface OrderLink extends OrderKey {
  /** The invoice pages opened it, so it offers no way to them. */
  tag?: 'invoice'
}

/** The products whose orders have a page of their own. */
const ownPages: Partial<Record<ProductType, (order: OrderKey) => Way>> = {
  [ProductType.flight]: (order) => ['/PlaneOrderInfo', order],
  [ProductType.visa]: (order) => ['/VisaOrderInfo', order],
}

/** Opens the page of an order, whatever was bought. */
export function openOrder(link: OrderLink): Promise<unknown> {
  const { type, order_id } = link
  return navigator.follow(ownPages[type]?.({ type, order_id }) ?? ['/me/orderInfo', link])
}
