/*
 * Merges the endpoints of four chat modules into one table; on an equal key, the later spread
 * wins.
 */
import type { Endpoints } from '../../base/endpoint.ts'
import * as agents from './agents.ts'
import * as history from './history.ts'
import * as letters from './letters.ts'
import * as robot from './robot.ts'

export { staffTables } from './staffTables.ts'

export const endpoints: Endpoints = {
  ...agents.endpoints,
  ...history.endpoints,
  ...letters.endpoints,
  ...robot.endpoints,
}
