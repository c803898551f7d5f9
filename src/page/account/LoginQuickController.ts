import { action } from '@/app/action'
import { ToastUtil } from '@/app/ToastUtil'
import { Controller } from '@/navigation/controller'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'
import { StringUtil } from '@/util/text'

const BY_CODE = 1

export class LoginQuickController extends Controller<'/login'> {
  phone = ''
  code = ''

  readonly sendCode = action(async () => {
    if (!this.hasPhone()) return
    const answer = await MainService.sendCode({ phone: this.phone })
    ToastUtil.showToast(answer.code === SUCCESS ? '验证码已发送' : (answer.message ?? '发送失败'))
  })

  readonly login = action(async () => {
    if (!this.hasPhone()) return
    const answer = await MainService.login({ phone: this.phone, method: BY_CODE, sms_code: Number(this.code) })
    if (answer.code !== SUCCESS) return ToastUtil.showToast(answer.message ?? '登录失败')
    MainService.saveUserToken(answer.data.token)
    this.entry.close()
  })

  private hasPhone() {
    const isPhone = StringUtil.isPhone(this.phone)
    if (!isPhone) ToastUtil.showToast('请输入正确的手机号')
    return isPhone
  }
}
