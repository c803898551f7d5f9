import type { Endpoints } from '../../base/endpoint.ts'
import * as holiday from './holiday.ts'
import * as lottery from './lottery.ts'
import * as redEnvelope from './redEnvelope.ts'

export const endpoints: Endpoints = { ...lottery.endpoints, ...holiday.endpoints, ...redEnvelope.endpoints }

export const staffTables = [lottery.staffTable, holiday.staffTable, redEnvelope.staffTable]
