import { ToastUtil } from '@/app/feedback/ToastUtil'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/** Returns whether the back end did it. Its own reason for a refusal isn't shown. */
export async function works(request: Promise<BaseModel<unknown>>, failure: string): Promise<boolean> {
  const hasWorked = (await request).code === SUCCESS
  if (!hasWorked) ToastUtil.showToast(failure)
  return hasWorked
}
