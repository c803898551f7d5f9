import { preferences } from '@/platform/storage/preferences'
import { followOtherTab, session } from '@/service/connection/session'
import * as MainService from '@/service/MainService'
import { UNKNOWN_LOGIN } from '@/service/model/BaseModel'
import { isOwnLogin } from './isOwnLogin'

/** Another tab has logged in or out. A login that only ran out there is renewed here, for somebody may be writing. */
export async function followLogin(): Promise<void> {
  const token = preferences.getText('loginToken') ?? ''
  if (token === session.token) return
  if (!token && (await MainService.profile()).code === UNKNOWN_LOGIN) return
  followOtherTab(await isOwnLogin(token))
}
