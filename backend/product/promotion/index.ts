/*
 * Gathers the routes of promotions in one table. The two lists are answered here, paged from cards
 * made for that call, and the routes of pages and orders are spread in beside them.
 */
import type * as api from '../../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../../base/endpoint.ts'
import { listedCombos, listedDeals } from './cards.ts'
import * as order from './order.ts'
import * as page from './page.ts'

export { staffTables } from './staffTables.ts'

export const endpoints: Endpoints = {
  'GET /activity/list': (call): AnswerTo<typeof api.activityList> => call.page(listedDeals(call.viewer)),
  'GET /combo/offer/list': (call): AnswerTo<typeof api.offerList> => call.page(listedCombos()),
  ...page.endpoints,
  ...order.endpoints,
}
