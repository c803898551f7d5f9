import type { Endpoints } from '../base/endpoint.ts'
import * as order from './order.ts'
import * as page from './page.ts'

export { desks } from './desks.ts'

export const endpoints: Endpoints = { ...page.endpoints, ...order.endpoints }
