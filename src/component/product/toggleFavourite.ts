import { ToastUtil } from '@/app/feedback/ToastUtil'
import { requireLogin } from '@/app/user/requireLogin'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/** The star of a product's page; answers whether it was turned. A visitor is asked to log in instead. */
export async function toggleFavourite(request: () => Promise<BaseModel<unknown>>): Promise<boolean> {
  if (!requireLogin()) return false
  const answer = await request()
  if (answer.code !== SUCCESS) ToastUtil.showToast(answer.message || '收藏失败')
  return answer.code === SUCCESS
}
