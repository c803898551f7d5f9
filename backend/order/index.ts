import type { Endpoints } from '../base/endpoint.ts'
import type { StaffTable } from '../base/operator.ts'
import { expireOrders } from './life.ts'
import * as list from './list.ts'
import * as payment from './payment.ts'
import * as progress from './progress.ts'
import * as refund from './refund.ts'
import * as review from './review.ts'
import * as rewards from './rewards.ts'

export { servePayPage } from './payPage.ts'
export { settleRewards } from './rewards.ts'

export const endpoints: Endpoints = {
  ...list.endpoints,
  ...payment.endpoints,
  ...refund.endpoints,
  ...review.endpoints,
  ...rewards.endpoints,
}

export const staffTables: StaffTable[] = [progress.staffTable, refund.staffTable, payment.staffTable]

/** There are no timers: whatever is due is done before the next request. */
export function catchUp(): void {
  payment.settleDuePayments()
  expireOrders()
}
