import type { Endpoints } from '../base/endpoint.ts'
import * as bindings from './bindings.ts'
import { accountDesk, codeDesk } from './desks.ts'
import * as login from './login.ts'
import * as password from './password.ts'
import * as profile from './profile.ts'

export const endpoints: Endpoints = {
  ...bindings.endpoints,
  ...login.endpoints,
  ...password.endpoints,
  ...profile.endpoints,
}

export const desks = [codeDesk, accountDesk]
