import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { ToastUtil } from './ToastUtil'

/** Answers whether the back end did it. It tells the person why not, and with a text for `success` also that it did. */
export async function succeeds(request: Promise<BaseModel<unknown>>, failure: string, success = ''): Promise<boolean> {
  const { code, message } = await request
  ToastUtil.showToast(code === SUCCESS ? success : message || failure)
  return code === SUCCESS
}
