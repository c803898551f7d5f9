import { succeeds } from '@/app/feedback/succeeds'
import { requireLogin } from '@/app/user/requireLogin'
import type { BaseModel } from '@/service/model/BaseModel'

/** The star of a product's page; answers whether it was turned. A visitor is asked to log in instead. */
export async function toggleFavourite(request: () => Promise<BaseModel<unknown>>): Promise<boolean> {
  return requireLogin() && succeeds(request(), '收藏失败')
}
