/*
 * Joins the hotel endpoints; for equal keys the later spread wins.
 */
import type { Endpoints } from '../base/endpoint.ts'
import * as details from './details.ts'
import * as order from './order.ts'
import * as search from './search.ts'

export const endpoints: Endpoints = { ...search.endpoints, ...details.endpoints, ...order.endpoints }
