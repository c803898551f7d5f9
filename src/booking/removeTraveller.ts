import { succeeds } from '@/app/feedback/succeeds'
import * as MainService from '@/service/MainService'

/** Tells the user how it went, and returns whether the traveller is gone. */
export const removeTraveller = (id: number) =>
  succeeds(MainService.userDel({ id }), '删除失败', { success: '删除成功' })
