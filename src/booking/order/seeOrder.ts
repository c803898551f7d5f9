import { seeState } from '@/app/state/seenStates'
import type { OrderRecord } from '@/service/api/payment/order'

/** For every order that the back end hands over: where it has moved on, its row in the list below follows. */
export function seeOrder(order: OrderRecord | null | undefined): void {
  if (order) seeState(order.order_id, [order.status, order.refund_status, order.package_status])
}
