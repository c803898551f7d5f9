import { action } from '@/app/action'
import { ToastUtil } from '@/app/ToastUtil'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'

/** Takes somebody off the blacklist and tells how it went. Answers whether it did. */
export const unblockUser = action(async (user_id: number) => {
  const answer = await MainService.removeBlackList({ user_id })
  ToastUtil.showToast(answer.code === SUCCESS ? '移除黑名单成功' : answer.message || '移除失败')
  return answer.code === SUCCESS
})
