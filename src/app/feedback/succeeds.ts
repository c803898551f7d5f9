import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { ToastUtil } from './ToastUtil'

/** Returns whether the back end did it. It tells the person why not, and with a text for `success` also that it did. */
export async function succeeds(
  request: BaseModel<unknown> | Promise<BaseModel<unknown>>,
  failure: string,
  success = '',
): Promise<boolean> {
  const answer = await request
  ToastUtil.showToast(answer.code === SUCCESS ? success : answer.message || failure)
  return answer.code === SUCCESS
}
