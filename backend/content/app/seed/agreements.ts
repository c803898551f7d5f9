import { readFileSync } from 'node:fs'
import type { Agreement } from '../../../../src/service/api/app.ts'
import type { Whole } from '../../../base/endpoint.ts'

const names = new Map(
  Object.entries({
    dialogContent: '用户协议和隐私政策',
    Useragreement: '用户协议',
    Privacypolicy: '隐私政策',
    unregisterAccount: '注销须知',
    walletProblem: '常见问题',
    CheckInRules: '签到规则',
    PointsDescription: '积分说明',
    couponRule: '优惠券规则说明',
    InvoiceAgreement: '沐程发票使用说明',
    inviteRule: '奖励规则',
    rankNote: '榜单说明',
    flightTicketChanging: '机票退改说明',
    travelReminder: '出行提醒',
    entryExitAgreement: '出入境须知',
    flightOrderAgreement1: '关于民航旅客行李中携带锂电池规定的公告',
    flightOrderAgreement2: '关于禁止携带危险品乘机的通知',
    customTravelRefundRule: '定制游退改规则',
    visaReserveNotice: '签证预订须知',
    visaDescription: '签证服务介绍',
  }),
)

/** The operator's legal and rule texts; an unknown tag has none. */
export function agreementOf(tag: string): Whole<Agreement> {
  const name = names.get(tag)
  return name
    ? { name, content: readFileSync(new URL(`agreement/${tag}.html`, import.meta.url), 'utf8') }
    : { name: '', content: '' }
}
