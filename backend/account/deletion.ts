// What the notice on the deletion page (app/seed/agreement) promises.

import { type OrderStage, stageOf } from '../../src/service/model/orderStage.ts'
import { forgetAccount } from '../base/belongings.ts'
import { refuse } from '../base/endpoint.ts'
import { type Account, accounts, NEWCOMER } from '../base/people.ts'
import { eraseFiles } from '../file/index.ts'
import { notes } from '../note/store.ts'
import { cancelOrder } from '../order/life.ts'
import { isUnpaid, type Order, orders } from '../order/store.ts'
import { changeHomePage } from '../profile/privacy.ts'
import { reviews } from '../review/index.ts'
import { unbindAll } from './bindings.ts'

const UNFINISHED: OrderStage[] = ['toConfirm', 'toTravel', 'underWay', 'refunding']

/** Orders not yet fulfilled, including those waiting for the surcharge of a rebooked flight. */
const isOwed = (order: Order) => UNFINISHED.includes(stageOf(order)) || (isUnpaid(order) && order.success_time !== null)

/** Notes and reviews stay, and so do their pictures. */
const publishedFiles = ({ id: user_id }: Account): string[] => [
  ...notes.list({ user_id }).flatMap(({ thumbnail, assets }) => [thumbnail, assets.video, ...assets.img]),
  ...reviews.list({ user_id }).flatMap(({ assets }) => assets),
]

/** Its tokens are refused from now on; its number, its address and its outside accounts are free again. */
export function closeAccount(account: Account): void {
  const own = { user_id: account.id }
  if (orders.list(own).some(isOwed)) refuse('还有未出行或正在退款的订单，请等它们完成后再注销')
  for (const order of orders.list({ ...own, pid: 0 })) if (isUnpaid(order)) cancelOrder(order)
  unbindAll(account)
  forgetAccount(account.id)
  // Its privacy values stay, or the notes that they hide would show.
  changeHomePage(account.id, { summary: '', background_img: '' })
  accounts.change(account, { ...NEWCOMER, nickname: '已注销用户', deleted: true, disabled: true })
  eraseFiles(account, publishedFiles(account))
}
