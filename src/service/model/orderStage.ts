/** The three numbers that say where an order stands. */
export interface OrderState {
  /** Its payment. */
  status: number
  refund_status: number
  /** How far it has come since it was paid. */
  package_status: number
}

/** The first that holds is the stage: the payment counts before a refund, and a refund before the progress. */
const stages = [
  ['unpaid', 'status', [0, 1]],
  ['cancelled', 'status', [3, 4]],
  ['refunding', 'refund_status', [20, 25]],
  ['refunded', 'refund_status', [23]],
  ['toConfirm', 'package_status', [12]],
  ['toTravel', 'package_status', [13]],
  ['toReview', 'package_status', [15]],
  ['completed', 'package_status', [17]],
] as const satisfies [string, keyof OrderState, number[]][]

/** Words, colours and buttons are tables over this. */
export type OrderStage = (typeof stages)[number][0] | 'underWay'

export function stageOf(order: OrderState): OrderStage {
  const found = stages.find(([, key, values]) => values.some((value) => value === (order[key] ?? 0)))
  return found?.[0] ?? 'underWay'
}

/** Also when the money has been asked back since. */
export function wasPaid(order: OrderState): boolean {
  const stage = stageOf(order)
  return stage !== 'unpaid' && stage !== 'cancelled'
}
