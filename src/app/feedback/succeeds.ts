import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { ToastUtil } from './ToastUtil'

/** Answers whether the back end did it, and tells the person why not. */
export async function succeeds(request: Promise<BaseModel<unknown>>, failure: string): Promise<boolean> {
  const answer = await request
  if (answer.code !== SUCCESS) ToastUtil.showToast(answer.message || failure)
  return answer.code === SUCCESS
}
