import { succeeds } from '@/app/feedback/succeeds'
import { turnMark } from '@/app/state/turnMark'
import { requireLogin } from '@/app/user/requireLogin'
import type { BaseModel } from '@/service/model/BaseModel'

/** The star of a product's page; returns whether it was turned. A visitor is asked to log in instead. */
export async function toggleFavourite(
  isFavourite: () => boolean,
  request: () => Promise<BaseModel<unknown>>,
): Promise<boolean> {
  if (!requireLogin()) return false
  const answer = await turnMark(isFavourite, request)
  return answer !== undefined && succeeds(answer, '收藏失败')
}
