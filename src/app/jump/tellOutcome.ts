import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import type { LoginToken } from '@/service/api/account'
import type { PaymentStart } from '@/service/api/common'
import type { Outcome } from '@/service/connection/app'
import { reloadVisible } from '@/service/connection/changes'
import * as MainService from '@/service/MainService'
import { dataOf, SUCCESS } from '@/service/model/BaseModel'
import { PaymentStatus } from '@/service/model/orderStage'
import type { Submission } from '@/service/model/submission'
import { pause, until, within } from '@/util/async/wait'
import { importInBackground } from '../bringCode'
import { currentToast, ToastUtil } from '../feedback/ToastUtil'
import { forgetInput } from '../state/keepInput'
import { forgetText } from '../state/UnsentText'
import { isOwnLogin } from '../user/isOwnLogin'
import { renewLogin } from '../user/renewLogin'
import { mainShell } from './mainShell'

const ORDERS = '/reserve/orderList'
/** The tab of the orders that wait for their payment. */
const UNPAID = 1

/** Before the user is told the outcome, the phone removes the sent draft. If that takes longer, they are told anyway. */
const LONGEST_WAIT_MS = 1000

const WAITS = '已经提交，等待支付'

/** Logs in with an answer that came late, unless the user has logged in some other way meanwhile. */
async function takeLogin(data: unknown): Promise<void> {
  const { token } = data as LoginToken
  if (!MainService.isLogin() || renewLogin.isRunning) MainService.saveUserToken(token, await isOwnLogin(token))
}

const takers = { login: takeLogin, logout: MainService.loginOut }

/** What the user is told of an order whose answer came late: it may have been paid or cancelled by then. */
const standings: Record<number, string> = {
  [PaymentStatus.open]: WAITS,
  [PaymentStatus.started]: WAITS,
  [PaymentStatus.paid]: '已经支付',
  [PaymentStatus.cancelled]: '已经取消',
  [PaymentStatus.expired]: '支付超时，已经取消',
}

async function standingOf(order: unknown): Promise<string | undefined> {
  const answer = await MainService.rechargeStatus({ order_id: String((order as PaymentStart | null)?.order_id) })
  return standings[dataOf(answer)?.status ?? -1]
}

/**
 * Whether another page is about to open by itself and would cover a question: the home page after the start page, or the page of
 * a friend's link above the home page.
 */
function isStarting(): boolean {
  const page = navigator.topPage?.name
  return page === undefined || page === '/splash' || (page === '/main' && mainShell.sharedCode !== '')
}

const removeDraft = (version: number) =>
  importInBackground(() => import('../file/Drafts'))
    .then(({ Drafts }) => Drafts.removeSent(version))
    .then(reloadVisible, () => {})

/** Tells what became of an earlier request that nobody waits for any more, with a way there. */
export async function tellOutcome(submission: Submission, outcome: Outcome, closeForm?: () => void): Promise<void> {
  const { name, done = '已经提交', order, takes, draft, text } = submission
  if (!name) return
  const toast = currentToast.value
  const person = MainService.personHere()
  await until(() => !isStarting())
  // The page that sent it may show a toast of its own at this moment. It goes, because the words below say more.
  await pause(0)
  if (currentToast.value !== toast) currentToast.value = null
  const hasWorked = outcome?.code === SUCCESS
  const standing = order && hasWorked && (await standingOf(outcome.data))
  // Another user may have logged in meanwhile, who hasn't sent it.
  if (person !== MainService.personHere()) return
  if (!hasWorked) return ToastUtil.showToast(`上次的${name}没有成功，${outcome?.message || '请再试一次'}`)
  if (takes) void takers[takes](outcome.data)
  // The page that sent it may have gone before it could remove the text and the draft. Before that is done nobody can send them
  // again: until this function ends, `sendOnce` holds the next request back.
  if (text) forgetText(text)
  forgetInput()
  if (draft) await within(LONGEST_WAIT_MS, removeDraft(draft))
  const words = `上次的${name}${standing || done}`
  const way: Submission['way'] =
    standing === WAITS && submission.way?.[0] === ORDERS ? [ORDERS, UNPAID] : submission.way
  if (!way) return ToastUtil.showToast(words)
  const isThere = navigator.topPage?.name === way[0]
  const buttons = isThere ? { confirm: '知道了', hideCancel: true } : { cancel: '知道了', confirm: '去查看' }
  if ((await ask({ content: words, ...buttons, outlivesPage: true })) !== 'confirm' || isThere) return
  if (navigator.topPage) navigator.closeAbove(navigator.topPage)
  void navigator.follow(way)
  // The order form closes. On the way back people would stand before the button that orders it once more.
  if (order === 'new') closeForm?.()
}
