import { succeeds } from '@/app/feedback/succeeds'
import { action } from '@/app/state/action'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { NO_ANSWER } from '@/service/model/ServiceAnswer'
import { SmsSendControl } from '../field/SmsSendControl'
import { OldPhoneCodeController } from './OldPhoneCodeController'

export class NewPhoneCodeController extends Controller<'/NewPhoneVerify'> {
  code = ''
  readonly phone = this.entry.argument.phone
  readonly sms = new SmsSendControl({ request: () => MainService.sendCode({ phone: this.phone, operate: '修改手机' }) })

  override onInit() {
    this.sms.timeDown()
  }

  readonly updatePhone = action(async () => {
    const answer = await MainService.saveProfile({ method: 2, ...this.entry.argument, sms_code: this.code })
    if (answer.code !== NO_ANSWER) this.code = ''
    if (!(await succeeds(answer, '修改手机失败'))) return
    if (navigator.backTo('/me/updatePhone')) navigator.findController(OldPhoneCodeController)?.toSuccess()
  })
}
