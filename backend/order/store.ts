import { ProductType } from '../../src/service/kinds.ts'
import { refuse } from '../base/endpoint.ts'
import type { Account } from '../base/people.ts'
import { collection } from '../base/store.ts'
import { DAY, MINUTE, moment } from '../base/time.ts'

/** Whether it was paid. */
export const Payment = { open: 0, started: 1, paid: 2, cancelled: 3, expired: 4 } as const
/** How far a paid order has come. */
export const Progress = { none: 0, toConfirm: 12, toTravel: 13, toReview: 15, completed: 17 } as const
export const Refund = { none: 0, asked: 20, refunded: 23 } as const

export const TIME_TO_PAY = 15 * MINUTE

export interface Order<Details = unknown> {
  readonly id: number
  /** The number that travellers see. */
  readonly order_id: string
  readonly user_id: number
  readonly product_type: ProductType
  /** Tells apart the sellers of one product type, such as the plain tours and those of a group buy. */
  readonly way: string
  readonly product_id: number
  /** The `id` of the order that this gift came with, else 0. */
  readonly pid: number
  readonly title: string
  /** Yuan before the coupon, and after it. */
  readonly total: number
  readonly amount: number
  /** 0: none. */
  readonly user_coupon_id: number
  readonly remark: string
  readonly status: number
  readonly package_status: number
  readonly refund_status: number
  readonly created_at: string
  /** Until when it can be paid; an order without a deadline waits for ever. */
  readonly out_time: string | null
  /** When it was paid. */
  readonly success_time: string | null
  /** When its state last changed. */
  readonly updated_at: string
  /** What only its product understands. */
  readonly details: Details
}

/** An order as it begins: without a coupon, and waiting for its payment. */
export const newOrder = () => ({
  way: '',
  pid: 0,
  user_coupon_id: 0,
  remark: '',
  status: Payment.open,
  package_status: Progress.none,
  refund_status: Refund.none,
  created_at: moment(),
  out_time: moment(TIME_TO_PAY),
  success_time: null,
  updated_at: moment(),
})

export const isUnpaid = ({ status }: Order) => status === Payment.open || status === Payment.started

/** What the app counts and lists apart, in the order of its buttons. */
export const orderGroups = {
  pay_unpaid: isUnpaid,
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
    ...times(2, { status: Payment.open, package_status: Progress.none }),
    ...times(1, { status: Payment.paid, package_status: Progress.toTravel }),
    ...times(12, { status: Payment.paid, package_status: Progress.toReview }),
  ]
  return seeded.map((state, index) => ({
    ...newOrder(),
    ...state,
    id: index + 1,
    order_id: String(8_800_210_000 + index),
    user_id: 1,
    product_type: ProductType.tour,
    product_id: index + 1,
    title: '',
    total: 0,
    amount: 0,
    created_at: moment(-index * 9 * DAY),
    out_time: moment(DAY),
    details: null,
  }))
})

/** Somebody else's order is as unknown as one that doesn't exist. */
export const ownOrder = (account: Account, order_id: string): Order =>
  orders.first({ order_id, user_id: account.id }) ?? refuse('订单不存在')

export function countOrders({ id }: Account): Record<keyof typeof orderGroups, number> {
  const own = orders.list({ user_id: id })
  const counts = Object.entries(orderGroups).map(([group, belongs]) => [group, own.filter(belongs).length])
  return Object.fromEntries(counts)
}
