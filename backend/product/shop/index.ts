import type { Endpoints } from '../../base/endpoint.ts'
import * as goods from './goods.ts'
import * as order from './order.ts'

export { staffTables } from './staffTables.ts'

export const endpoints: Endpoints = { ...goods.endpoints, ...order.endpoints }
