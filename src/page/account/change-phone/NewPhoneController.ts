import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { isPhoneNumber } from '@/util/text'
import { tellIfSent } from '../field/SmsSendControl'

export class NewPhoneController extends Controller<'/NewPhone'> {
  phone = ''

  readonly sendCode = action(async () => {
    // The next page needs the number that gets the code, and the field can be changed while the request is running.
    const { phone } = this
    if (!isPhoneNumber(phone)) return ToastUtil.showToast(phone ? '请输入正确的手机号' : '手机号错误')
    const wasSent = await tellIfSent(MainService.sendCode({ phone, operate: '修改手机' }))
    if (wasSent && this.entry.isOpen) void navigator.open('/NewPhoneVerify', { ...this.entry.argument, phone })
  })
}
