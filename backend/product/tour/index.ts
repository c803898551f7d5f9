import type { Endpoints } from '../../base/endpoint.ts'
import * as catalogue from './catalogue.ts'
import * as order from './order.ts'
import * as page from './page.ts'
import './rankings.ts'
import * as reservation from './reservation/index.ts'

export const endpoints: Endpoints = {
  ...catalogue.endpoints,
  ...order.endpoints,
  ...page.endpoints,
  ...reservation.endpoints,
}
