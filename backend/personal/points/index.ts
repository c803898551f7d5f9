import type { Endpoints } from '../../base/endpoint.ts'
import * as signIn from './dailyCheckIn.ts'
import * as draw from './draw.ts'
import * as mall from './mall.ts'
import * as records from './records.ts'
import * as tasks from './tasks.ts'

export { staffTables } from './staffTables.ts'

export const endpoints: Endpoints = {
  ...signIn.endpoints,
  ...tasks.endpoints,
  ...mall.endpoints,
  ...records.endpoints,
  ...draw.endpoints,
}
