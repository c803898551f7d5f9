import type { Endpoints } from '../../base/endpoint.ts'
import * as details from './details.ts'
import * as order from './order.ts'
import * as quote from './quote.ts'
import * as search from './search.ts'
import { staffTable } from './staffTable.ts'

export const endpoints: Endpoints = {
  ...search.endpoints,
  ...details.endpoints,
  ...quote.endpoints,
  ...order.endpoints,
}

export const staffTables = [staffTable]
