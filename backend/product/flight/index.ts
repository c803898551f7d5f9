import type { Endpoints } from '../../base/endpoint.ts'
import * as book from './book.ts'
import * as cities from './cities.ts'
import * as order from './order.ts'
import * as passengers from './passengers.ts'
import * as requests from './requests.ts'
import * as search from './search.ts'
import { staffTable } from './staffTable.ts'

export const endpoints: Endpoints = {
  ...cities.endpoints,
  ...search.endpoints,
  ...passengers.endpoints,
  ...book.endpoints,
  ...order.endpoints,
  ...requests.endpoints,
}

export const staffTables = [staffTable]
