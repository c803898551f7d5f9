import { ToastUtil } from '@/app/feedback/ToastUtil'
import { wordsFor } from '@/app/feedback/wordsFor'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/** Returns whether the back end did it. Its own reason for a refusal isn't shown. */
export async function works(request: Promise<BaseModel<unknown>>, failure: string): Promise<boolean> {
  const answer = await request
  if (answer.code !== SUCCESS) ToastUtil.showToast(wordsFor(answer, failure))
  return answer.code === SUCCESS
}
