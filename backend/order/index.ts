import type { Endpoints } from '../base/endpoint.ts'
import type { Desk } from '../base/operator.ts'
import { expireOrders } from './life.ts'
import * as payment from './payment.ts'

export { servePayPage } from './payPage.ts'

export const endpoints: Endpoints = { ...payment.endpoints }

export const desks: Desk[] = [payment.desk]

/** No timer runs here: what has become due is done before the next request is answered. */
export function catchUp(): void {
  payment.settleDuePayments()
  expireOrders()
}
