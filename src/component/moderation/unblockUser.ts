import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

/** Takes somebody off the blacklist and tells how it went. Answers whether it did. */
export const unblockUser = action(async (user_id: number) => {
  const answer = await MainService.removeBlackList({ user_id })
  ToastUtil.showToast(answer.code === SUCCESS ? '移除黑名单成功' : answer.message || '移除失败')
  return answer.code === SUCCESS
})
