import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { ToastUtil } from './ToastUtil'
import { type Records, tellFailure } from './tellFailure'

/** Returns whether the back end did it. It tells the person why not, and with a text for `success` also that it did. */
export async function succeeds(
  request: BaseModel<unknown> | Promise<BaseModel<unknown>>,
  failure: string,
  success = '',
  records?: Records,
): Promise<boolean> {
  const answer = await request
  if (answer.code === SUCCESS) ToastUtil.showToast(success)
  else void tellFailure(answer, answer.message || failure, records)
  return answer.code === SUCCESS
}
