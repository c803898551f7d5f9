import type { Endpoints } from '../../base/endpoint.ts'
import * as goods from './goods.ts'
import * as order from './order.ts'

export { desks } from './desks.ts'

export const endpoints: Endpoints = { ...goods.endpoints, ...order.endpoints }
