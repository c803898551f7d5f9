import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/**
 * The star of a product's page; answers whether it was turned. A visitor is asked to log in instead, after which the
 * product is loaded again, to show whether it is theirs already.
 */
export async function toggleFavourite(
  request: () => Promise<BaseModel<unknown>>,
  reload: () => unknown,
): Promise<boolean> {
  if (!MainService.isLogin()) {
    await navigator.open('/login')
    await reload()
    return false
  }
  const answer = await request()
  if (answer.code !== SUCCESS) ToastUtil.showToast(answer.message || '收藏失败')
  return answer.code === SUCCESS
}
