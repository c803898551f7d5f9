import { ToastUtil } from '@/app/ToastUtil'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'

/** Takes somebody off the blacklist and tells how it went. Answers whether it did. */
export async function unblockUser(user_id: number): Promise<boolean> {
  const answer = await MainService.removeBlackList({ user_id })
  ToastUtil.showToast(answer.code === SUCCESS ? '移除黑名单成功' : answer.message || '移除失败')
  return answer.code === SUCCESS
}
