import type { Endpoints } from '../../base/endpoint.ts'
import * as bindings from './bindings.ts'
import * as blacklist from './blacklist.ts'
import * as feedback from './feedback.ts'
import * as login from './login/login.ts'
import * as password from './password.ts'
import * as profile from './profile.ts'
import * as regions from './regions.ts'
import * as security from './security.ts'
import { accountTable, codeTable } from './staffTables.ts'

export const endpoints: Endpoints = {
  ...bindings.endpoints,
  ...blacklist.endpoints,
  ...feedback.endpoints,
  ...login.endpoints,
  ...password.endpoints,
  ...profile.endpoints,
  ...regions.endpoints,
  ...security.endpoints,
}

export const staffTables = [codeTable, accountTable, ...feedback.staffTables]
