import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import type { Way } from '@/navigation/pages'
import type { LoginToken } from '@/service/api/account'
import type { Outcome } from '@/service/connection/host'
import { isLogin, loginOut, saveUserToken } from '@/service/connection/session'
import { until } from '@/util/async/wait'
import { ToastUtil } from '../feedback/ToastUtil'
import { isOwnLogin } from '../user/isOwnLogin'
import { renewLogin } from '../user/renewLogin'
import { CUSTOM_ORDERS_TAB } from './toCustomOrders'

interface Sent {
  readonly name: string
  /** What became of it when it has worked. */
  readonly done?: string
  /** Where people find it. */
  readonly way?: Way
  /** What its answer does to the phone, also when the page that sent it has gone. */
  take?(data: unknown): void
}

const UNPAID = 1
const AFTER_SALES = 5

/** Of an order that its form has made: what pays an older one leaves it where it is. */
const WAITS = '已经提交，等待支付'
const CUSTOM_TRIPS: Way = ['/home/jp/custom_travel/customTravelHome', CUSTOM_ORDERS_TAB]

/** Not when somebody has logged in otherwise meanwhile. */
async function takeLogin(data: unknown): Promise<void> {
  const { token } = data as LoginToken
  if (!isLogin() || renewLogin.isRunning) saveUserToken(token, await isOwnLogin(token))
}

/** By path; the first one that fits counts. */
const sent: readonly [path: RegExp, sent: Sent][] = [
  [/^\/mall\/commodity\/pay$/, { name: '订单', done: WAITS, way: ['/home/shop/goodsOrderMain'] }],
  [/^\/custom\/pay$/, { name: '订单', done: WAITS, way: CUSTOM_TRIPS }],
  [/^\/custom\/apply$/, { name: '定制游申请', way: CUSTOM_TRIPS }],
  [/\/pay_?restart$/i, { name: '订单', done: '正等待支付', way: ['/reserve/orderList', UNPAID] }],
  [/\/(pay|book|pay_?start)$/i, { name: '订单', done: WAITS, way: ['/reserve/orderList', UNPAID] }],
  [/\/(refund|refund_v2|rebook)$/, { name: '售后申请', way: ['/reserve/orderList', AFTER_SALES] }],
  [/^\/fund\/outApply$/, { name: '提现申请', way: ['/me/wallet/withdraw_record'] }],
  [/^\/invoice\/draw_bill$/, { name: '开票申请', way: ['/me/order/invoice/record'] }],
  [/^\/points\/exchange$/, { name: '兑换', done: '已经成功', way: ['/PointsExchangeRecordPage'] }],
  [/^\/points\/lottery\/prize$/, { name: '抽奖', done: '已有结果', way: ['/me/points_draw/winningRecord'] }],
  [/^\/special\/lottery\/program$/, { name: '抽奖', done: '已有结果', way: ['/GiftHistory'] }],
  [/^\/signIn\//, { name: '签到', done: '已经成功', way: ['/me/points/center'] }],
  [/^\/coupon\//, { name: '优惠券', done: '已经领取', way: ['/me/myCoupon'] }],
  [/^\/user\/save_profile$/, { name: '资料修改', done: '已经保存', way: ['/reserve/editUser'] }],
  [/^\/strategy\/user\/publish$/, { name: '作品' }],
  [/\/comment(\/reply|\/save)?$/, { name: '评论', done: '已经发布' }],
  [/\/send_code/, { name: '验证码', done: '已经发送' }],
  [/\/(forgetPassVerify|phoneVerify|verify_code_token)$/, { name: '验证', done: '已经通过，请继续' }],
  [/^\/(account\/login|login\/third_do)$/, { name: '登录', done: '已经成功', take: takeLogin }],
  [/^\/account\/forgetPassModify$/, { name: '新密码', done: '已经生效', take: takeLogin }],
  [/^\/account\/unregister$/, { name: '注销申请', done: '已经完成', take: loginOut }],
]

const OTHER: Sent = { name: '操作', done: '已经成功' }

/** Nobody tapped for these. */
const UNASKED = /^\/(v1|special\/share|consults)\b/

/** Tells what became of an earlier request whose answer was lost, with a way there. */
export async function tellOutcome(path: string, outcome: Outcome, closeForm?: () => void): Promise<void> {
  if (UNASKED.test(path)) return
  const [, known = OTHER] = sent.find(([pattern]) => pattern.test(path)) ?? []
  const { name, done = '已经提交', way, take } = known
  // After a restart the start page comes first.
  await until(() => navigator.topPage !== undefined && navigator.topPage.name !== '/splash')
  if (outcome === null) return ToastUtil.showToast(`上次的${name}没有成功，请再试一次`)
  if (outcome !== 'unknown') take?.(outcome.data)
  const words = outcome === 'unknown' ? `没有收到${name}的结果，但可能已经成功` : `上次的${name}${done}`
  if (!way) return ToastUtil.showToast(words)
  const isThere = navigator.topPage?.name === way[0]
  const buttons = isThere ? { confirm: '知道了', hideCancel: true } : { cancel: '知道了', confirm: '去查看' }
  if ((await ask({ content: words, ...buttons, outlivesPage: true })) !== 'confirm' || isThere) return
  if (navigator.topPage) navigator.closeAbove(navigator.topPage)
  void navigator.follow(way)
  // On the way back nobody should stand before the button that orders it once more.
  if (done === WAITS && outcome !== 'unknown') closeForm?.()
}
