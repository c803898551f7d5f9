import type { Endpoints } from '../base/endpoint.ts'
import * as history from './history.ts'
import * as letters from './letters.ts'
import * as service from './service.ts'

export const endpoints: Endpoints = { ...history.endpoints, ...letters.endpoints, ...service.endpoints }
