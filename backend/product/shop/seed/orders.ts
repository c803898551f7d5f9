import type { OrderStage } from '../../../../src/service/model/orderStage.ts'
import { RefundStatus } from '../../../../src/service/model/orderStage.ts'
import { jitter, nth } from '../../../base/seededRandom.ts'
import { DAY, HOUR, MINUTE, moment } from '../../../base/time.ts'
import type { OrderSeed } from '../../../order/seed.ts'
import { addressRecord } from '../../../personal/address/index.ts'
import { seededAddresses } from '../../../personal/address/seed/addresses.ts'
import { draftOf, type Purchase } from '../purchase.ts'

type Row = [stage: OrderStage, daysAgo: number, article: number, number: number, others?: Partial<OrderSeed<Purchase>>]

const CARRIERS = ['顺达快递', '海鸥速运', '椰风物流']
const SENT: OrderStage[] = ['toTravel', 'underWay', 'toReview', 'completed', 'refunding', 'refunded']

const withRefund = (fee: number, refund_id: number, caption: string) => ({
  refund: { refund_id, phone: '13800138000', caption, assets: [], rule_id: 5, fee },
})

const rows = (): Row[] => [
  ['unpaid', 0, 202, 1, { out_time: moment(9 * MINUTE), created_at: moment(-6 * MINUTE) }],
  ['unpaid', 0, 1801, 1],
  ['toConfirm', 1, 102, 2, { amount: 178 }],
  ['toConfirm', 1, 1601, 1, { isGift: true, total: 0 }],
  ['toTravel', 3, 501, 1],
  ['refunding', 4, 1402, 1, withRefund(119, 2, '尺码选大了一号，想退了重新买。')],
  ['refunding', 5, 2301, 1, { refund_status: RefundStatus.accepted, ...withRefund(65, 1, '') }],
  ['underWay', 6, 3001, 1],
  ['toReview', 9, 703, 1],
  ['cancelled', 12, 1101, 1],
  ['refunded', 16, 2701, 1, withRefund(59, 4, '收到时有一根伞骨是弯的。')],
  ['completed', 24, 802, 2, { invoice_id: 71 }],
  ['completed', 37, 301, 3],
]

export function seededGoodsOrders(): OrderSeed<Purchase>[] {
  const book = seededAddresses().filter(({ user_id }) => user_id === 1)
  return rows().map(([stage, daysAgo, article, number, others], place) => {
    const { details, ...draft } = draftOf(article, number, addressRecord(nth(book, daysAgo > 8 ? place : 0)))
    const parcel = {
      company_name: nth(CARRIERS, place),
      tracking_number: String(773_104_562_018 + place * 90_817),
      send_time: moment(-daysAgo * DAY + 19 * HOUR + jitter(place, 'sent', 3 * HOUR)),
    }
    const sent = SENT.includes(stage) ? { parcel } : {}
    return { stage, daysAgo, ...draft, details: { ...details, ...sent }, voucher: undefined, ...others }
  })
}
