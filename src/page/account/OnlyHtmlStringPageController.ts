import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

/** The operator's texts, by the titles of their pages. The back end knows each by a tag. */
const TAGS: Record<string, string> = {
  用户协议: 'Useragreement',
  隐私政策: 'Privacypolicy',
  优惠券规则说明: 'couponRule',
  积分说明: 'PointsDescription',
  沐程发票使用说明: 'InvoiceAgreement',
  关于民航旅客行李中携带锂电池规定的公告: 'flightOrderAgreement1',
  关于禁止携带危险品乘机的通知: 'flightOrderAgreement2',
}

export class OnlyHtmlStringPageController extends Controller<'/OnlyHtmlStringPage'> {
  readonly title = this.entry.argument
  readonly agreement = new Loader(() => MainService.agreementInfo({ tag: TAGS[this.title] ?? '' }))

  override onInit() {
    void this.agreement.refresh()
  }
}
