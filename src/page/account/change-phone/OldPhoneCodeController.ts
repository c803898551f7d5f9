import { watch } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import { ask } from '@/navigation/ask'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { NO_ANSWER, SUCCESS } from '@/service/model/ServiceAnswer'
import { SmsSendControl } from '../field/SmsSendControl'
import { NO_PHONE } from '../security/ownPhone'

/** The first of three steps to another phone number: the user proves that the old one is theirs. */
export class OldPhoneCodeController extends Controller<'/me/updatePhone'> {
  code = ''
  readonly profile = new Loader(MainService.profile)
  readonly sms = new SmsSendControl({
    check: () => (this.profile.data?.sPhone ? undefined : NO_PHONE),
    request: () => MainService.sendCodeWithToken({ operate: '修改手机' }),
  })

  override onInit() {
    void this.profile.load()
    watch(() => this.profile.data, this.offerCode, { once: true })
  }

  readonly verify = action(async () => {
    const answer = await MainService.verifyCode({ sms_code: this.code })
    if (answer.code !== NO_ANSWER) this.code = ''
    if (answer.code !== SUCCESS) return ToastUtil.showToast(answer.message ?? '验证失败')
    if (!answer.data || answer.data.status === 0) return ToastUtil.showToast('验证失败')
    if (this.entry.isOpen) void navigator.open('/NewPhone', { token: answer.data.token })
  })

  toSuccess() {
    this.entry.close()
  }

  private async offerCode() {
    if (this.entry.isCovered) return
    const reply = await ask({ title: '更换手机提示', content: '我们将发送验证码到您的手机', confirm: '立即发送' })
    if (reply === 'confirm') await this.sms.send()
  }
}
