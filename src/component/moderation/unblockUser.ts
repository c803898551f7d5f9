import { succeeds } from '@/app/feedback/succeeds'
import { action } from '@/app/state/action'
import * as MainService from '@/service/MainService'

/** Takes somebody off the blacklist and tells how it went. Returns whether that has worked. */
export const unblockUser = action(
  (user_id: number) => succeeds(MainService.removeBlackList({ user_id }), '移除失败', { success: '移除黑名单成功' }),
  (user_id) => user_id,
)
