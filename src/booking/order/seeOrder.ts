import { isStillSeen, seeState } from '@/app/state/seenStates'
import type { OrderRecord } from '@/service/api/order'

type SeenOrder = Pick<OrderRecord, 'order_id' | 'status' | 'refund_status' | 'package_status' | 'flight_info'>

/** Flights have their tickets' state. */
const stateOf = ({ status, refund_status, package_status, flight_info }: SeenOrder) =>
  [status, refund_status, flight_info?.status ?? package_status].map((value) => Number(value ?? 0))

/** For every order that the back end hands over: where it has moved on, its row in the list below follows. */
export function seeOrder(order: SeenOrder | null | undefined): void {
  if (order) seeState(order.order_id, stateOf(order))
}

/** Whether a button that was offered for an order still fits it. */
export const isStillSo = (order: SeenOrder): Promise<boolean> => isStillSeen(order.order_id, stateOf(order))
