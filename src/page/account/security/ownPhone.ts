import { Application } from '@/app/user/Application'
import type { CodePurpose } from '@/service/api/account'
import * as MainService from '@/service/MainService'
import { type SendWording, SmsSendControl } from '../field/SmsSendControl'

export const NO_PHONE = '获取手机号失败'

/**
 * The account's phone number. It is read anew, because the user may have changed it on another phone. Nothing if that
 * fails, or if somebody else has logged in meanwhile.
 */
export async function ownPhone(): Promise<string | undefined> {
  const user = MainService.currentUser()
  await Application.profile.load()
  return Application.profile.hasFailed || user !== MainService.currentUser() ? undefined : Application.userInfo.phone
}

export const codeToOwnPhone = (operate: CodePurpose, wording?: SendWording) =>
  new SmsSendControl({
    check: async () => ((await ownPhone()) ? undefined : NO_PHONE),
    request: () => MainService.sendCode({ phone: Application.userInfo.phone ?? '', operate }),
    wording,
  })
