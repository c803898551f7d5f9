import { ProductType } from '../src/service/kinds.ts'
import { DateUtl } from '../src/util/time.ts'
import type { Account } from './base/people.ts'
import { collection } from './base/store.ts'

/** Whether it was paid. */
export const Payment = { open: 0, paid: 2, cancelled: 3 } as const
/** How far a paid order has come. */
export const Progress = { toConfirm: 12, toTravel: 13, toReview: 15, completed: 17 } as const
export const Refund = { none: 0, asked: 20, refunded: 23 } as const

export interface Order {
  readonly id: number
  /** The number that travellers see. */
  readonly order_id: string
  readonly user_id: number
  readonly product_type: ProductType
  readonly product_id: number
  readonly status: number
  readonly package_status: number
  readonly refund_status: number
  readonly created_at: string
}

/** What the app counts and lists apart, in the order of its buttons. */
export const orderGroups = {
  pay_unpaid: ({ status }: Order) => status === Payment.open,
  be_confirmed: (order: Order) => isAt(order, Progress.toConfirm),
  not_traveled: (order: Order) => isAt(order, Progress.toTravel),
  be_evaluated: (order: Order) => isAt(order, Progress.toReview),
  after_sales: ({ refund_status }: Order) => refund_status !== Refund.none,
}

function isAt({ status, package_status, refund_status }: Order, progress: number): boolean {
  return status === Payment.paid && refund_status === Refund.none && package_status === progress
}

/** The orders of all products. */
export const orders = collection<Order>('orders', () => {
  const times = (count: number, state: Pick<Order, 'status' | 'package_status'>) =>
    Array<typeof state>(count).fill(state)
  const seeded = [
    ...times(2, { status: Payment.open, package_status: 0 }),
    ...times(1, { status: Payment.paid, package_status: Progress.toTravel }),
    ...times(12, { status: Payment.paid, package_status: Progress.toReview }),
  ]
  return seeded.map((state, index) => {
    const created = new Date(Date.now() - index * 9 * 24 * 3_600_000)
    return {
      ...state,
      id: index + 1,
      order_id: String(8_800_210_000 + index),
      user_id: 1,
      product_type: ProductType.tour,
      product_id: index + 1,
      refund_status: Refund.none,
      created_at: DateUtl.format(created, 'yyyy-MM-dd HH:mm:ss'),
    }
  })
})

export function countOrders({ id }: Account): Record<keyof typeof orderGroups, number> {
  const own = orders.list({ user_id: id })
  const counts = Object.entries(orderGroups).map(([group, belongs]) => [group, own.filter(belongs).length])
  return Object.fromEntries(counts)
}
