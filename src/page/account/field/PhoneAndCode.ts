import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Reactive } from '@/navigation/Reactive'
import type { CodePurpose } from '@/service/api/account'
import * as MainService from '@/service/MainService'
import { isPhoneNumber } from '@/util/text'
import { SmsSendControl } from './SmsSendControl'

/** For requests that take the code as a number. Nothing if the text has anything but digits. */
export const codeNumber = (code: string) => (/^\d+$/.test(code) ? Number(code) : undefined)

/** A number that the user types, and the code that proves it theirs. */
export class PhoneAndCode extends Reactive {
  phone = ''
  code = ''

  readonly sms = new SmsSendControl({
    check: () => (isPhoneNumber(this.phone) ? undefined : '请填写正确的手机号'),
    request: () => MainService.sendCode({ phone: this.phone, operate: this.purpose }),
    onSent: () => this.onSent?.(),
  })

  /** Without a purpose the code is for logging in. */
  constructor(
    private readonly purpose?: CodePurpose,
    private readonly onSent?: () => void,
  ) {
    super()
  }

  /** The number and the code. Nothing if the number is wrong or the code is missing, which a toast has said. */
  read(): { phone: string; code: string } | undefined {
    const { phone, code } = this
    if (!isPhoneNumber(phone)) ToastUtil.showToast('请输入正确的手机号')
    else if (!code) ToastUtil.showToast('请输入验证码')
    else return { phone, code }
    return undefined
  }
}
