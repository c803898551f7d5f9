import type { Endpoints } from '../../base/endpoint.ts'
import * as application from './application.ts'
import * as lists from './lists.ts'
import * as titles from './titles.ts'

export { staffTables } from './staffTables.ts'

export const endpoints: Endpoints = { ...application.endpoints, ...lists.endpoints, ...titles.endpoints }
