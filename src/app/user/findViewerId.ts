import * as MainService from '@/service/MainService'
import { Application } from './Application'

/** The id of who is logged in, also while their profile hasn't come yet; 0 for a visitor, or when it doesn't come. */
export async function findViewerId(): Promise<number> {
  if (!MainService.isLogin()) return 0
  if (!Application.userInfo.user_id) await Application.bindLoginInfo()
  return Application.userInfo.user_id ?? 0
}
