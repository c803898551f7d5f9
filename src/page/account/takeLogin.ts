import { ToastUtil } from '@/app/feedback/ToastUtil'
import { isOwnLogin } from '@/app/user/isOwnLogin'
import type { LoginToken } from '@/service/api/account'
import * as MainService from '@/service/MainService'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/** Logs the user in with an answer's token, or tells why not. Returns whether it did. */
export async function takeLogin(answer: BaseModel<LoginToken>, failure = '登录失败'): Promise<boolean> {
  const token = answer.code === SUCCESS && answer.data?.token
  if (token) MainService.saveUserToken(token, await isOwnLogin(token))
  else ToastUtil.showToast((answer.code !== SUCCESS && answer.message) || failure)
  return Boolean(token)
}
