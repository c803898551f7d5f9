import { ToastUtil } from '@/app/feedback/ToastUtil'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

/** Tells the user how it went, and answers whether the traveller is gone. */
export async function removeTraveller(id: number): Promise<boolean> {
  const { code, message } = await MainService.userDel({ id })
  ToastUtil.showToast(code === SUCCESS ? '删除成功' : (message ?? '删除失败'))
  return code === SUCCESS
}
