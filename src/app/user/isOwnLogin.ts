import * as MainService from '@/service/MainService'
import { FAILED, SUCCESS } from '@/service/model/BaseModel'
import { pause } from '@/util/async/wait'
import { Application } from './Application'

const RETRY_MS = 2000

/** Whether a new login belongs to the person who is here already: their last one may have run out. */
export async function isOwnLogin(token: string): Promise<boolean> {
  const { user_id } = Application.userInfo
  // On a lost line it asks on: what they were writing hangs on the answer. It ends when they have left.
  while (token && user_id && user_id === Application.userInfo.user_id) {
    const answer = await MainService.profileOf(token)
    if (answer.code !== FAILED) return answer.code === SUCCESS && answer.data?.user_id === user_id
    await pause(RETRY_MS)
  }
  return false
}
