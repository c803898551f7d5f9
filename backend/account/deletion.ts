// What the notice on the deletion page (app/seed/agreement) promises.

import { type OrderStage, stageOf } from '../../src/service/model/orderStage.ts'
import { addresses } from '../address/index.ts'
import { refuse } from '../base/endpoint.ts'
import { type Account, accounts, NEWCOMER } from '../base/people.ts'
import type { Collection, Row } from '../base/store.ts'
import { forgetChats } from '../chat/store.ts'
import { collectedCoupons } from '../coupon/index.ts'
import { customTrips } from '../custom-trip/trips.ts'
import { favourites } from '../favourite/index.ts'
import { eraseFiles } from '../file/index.ts'
import { invoiceFiles, invoices, sentInvoices } from '../invoice/store.ts'
import { invoiceTitles } from '../invoice/titles.ts'
import { messages } from '../message/notify.ts'
import { muted } from '../message/unread.ts'
import { notes } from '../note/store.ts'
import { cancelOrder } from '../order/life.ts'
import { isUnpaid, type Order, orders } from '../order/store.ts'
import { pointsBelongings } from '../points/store.ts'
import { forgetFollows } from '../profile/follows.ts'
import { changeHomePage } from '../profile/privacy.ts'
import { placesInOpenGroups } from '../promotion/groups.ts'
import { reviews } from '../review/index.ts'
import { draws, extraDraws } from '../special/lottery.ts'
import { travellers } from '../traveller/index.ts'
import { handedFiles } from '../visa/handedFiles.ts'
import { unbindAll } from './bindings.ts'

const UNFINISHED: OrderStage[] = ['toConfirm', 'toTravel', 'underWay', 'refunding']

/** Something is still owed to its buyer; also while it asks for money once more, for a rebooked flight. */
const isOwed = (order: Order) => UNFINISHED.includes(stageOf(order)) || (isUnpaid(order) && order.success_time !== null)

/** What goes with its owner. */
const belongings: Pick<Collection<Row & { user_id: number }>, 'list' | 'remove'>[] = [
  travellers,
  addresses,
  collectedCoupons,
  draws,
  extraDraws,
  customTrips,
  favourites,
  messages,
  muted,
  placesInOpenGroups,
  handedFiles,
  invoiceTitles,
  invoices,
  invoiceFiles,
  sentInvoices,
  ...pointsBelongings,
]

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
  forgetChats(account)
  for (const rows of belongings) for (const row of rows.list(own)) rows.remove(row)
  forgetFollows(account.id)
  // Its privacy values stay, or the notes that they hide would show.
  changeHomePage(account.id, { summary: '', background_img: '' })
  accounts.change(account, { ...NEWCOMER, nickname: '已注销用户', deleted: true, disabled: true })
  eraseFiles(account, publishedFiles(account))
}
