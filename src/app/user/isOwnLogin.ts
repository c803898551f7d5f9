import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { Application } from './Application'

/** Whether a new login belongs to the person who is here already: their last one may have run out. */
export async function isOwnLogin(token: string): Promise<boolean> {
  const { user_id } = Application.userInfo
  if (!token || !user_id) return false
  const answer = await MainService.profileOf(token)
  return answer.code === SUCCESS && answer.data?.user_id === user_id
}
