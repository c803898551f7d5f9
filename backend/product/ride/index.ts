import type { Endpoints } from '../../base/endpoint.ts'
import { staffTable } from './catalogue.ts'
import * as order from './order.ts'
import * as products from './products.ts'
import './rankings.ts'

export const endpoints: Endpoints = { ...products.endpoints, ...order.endpoints }

export const staffTables = [staffTable]
