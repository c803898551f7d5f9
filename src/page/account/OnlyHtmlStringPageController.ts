import type { Controller } from '@/navigation/controller'
import type { Entry } from '@/navigation/Entry'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'

/** Under these tags the back end keeps the operator's texts. */
const TAGS: Record<string, string> = {
  用户协议: 'Useragreement',
  隐私政策: 'Privacypolicy',
  优惠券规则说明: 'couponRule',
  积分说明: 'PointsDescription',
  沐程发票使用说明: 'InvoiceAgreement',
  关于民航旅客行李中携带锂电池规定的公告: 'flightOrderAgreement1',
  关于禁止携带危险品乘机的通知: 'flightOrderAgreement2',
}

export class OnlyHtmlStringPageController implements Controller {
  readonly title: string
  state: 'loading' | 'success' | 'error' = 'loading'
  content = ''

  constructor(entry: Entry<string | undefined>) {
    this.title = entry.argument ?? ''
  }

  onInit() {
    void this.bindData()
  }

  async bindData() {
    this.state = 'loading'
    const answer = await MainService.agreementInfo({ tag: TAGS[this.title] ?? '' })
    this.state = answer.code === SUCCESS ? 'success' : 'error'
    if (answer.code === SUCCESS) this.content = answer.data?.content ?? ''
  }
}
