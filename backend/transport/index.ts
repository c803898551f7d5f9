import type { Endpoints } from '../base/endpoint.ts'
import { desk } from './catalogue.ts'
import * as order from './order.ts'
import * as products from './products.ts'

export const endpoints: Endpoints = { ...products.endpoints, ...order.endpoints }

export const desks = [desk]
