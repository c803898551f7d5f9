import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { ToastUtil } from './ToastUtil'
import { wordsFor } from './wordsFor'

/** Like `succeeds`, for refusals of which the back end's reason isn't shown. */
export async function works(request: Promise<BaseModel<unknown>>, failure: string, success = ''): Promise<boolean> {
  const answer = await request
  ToastUtil.showToast(answer.code === SUCCESS ? success : wordsFor(answer, failure))
  return answer.code === SUCCESS
}
