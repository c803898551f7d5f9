import type { Endpoints } from '../../base/endpoint.ts'
import * as materials from './materials.ts'
import * as order from './order.ts'
import * as products from './products.ts'
import { staffTable } from './staffTable.ts'

export { serveTemplates } from './products.ts'

export const endpoints: Endpoints = { ...products.endpoints, ...order.endpoints, ...materials.endpoints }

export const staffTables = [staffTable]
