import { personHere } from '@/service/connection/session'
import * as MainService from '@/service/MainService'
import { Application } from './Application'

/** The id of who is logged in, also while their profile hasn't come yet; 0 for a visitor, or when it doesn't come in time. */
export async function findViewerId(): Promise<number> {
  if (!MainService.isLogin()) return 0
  const person = personHere()
  if (!Application.viewerId) await Application.bindLoginInfo()
  return person === personHere() ? Application.viewerId : 0
}
