import { MessageCategory, ProductType } from '../../src/service/model/kinds.ts'
import { type OrderStage, PaymentStatus, stageOf } from '../../src/service/model/orderStage.ts'
import { formatFixed } from '../../src/util/money.ts'
import { type NoticeSeed, notify, paragraphs, seedNotices, type Wording } from '../personal/message/notify.ts'
import { type Order, seededOrders } from './store.ts'

type Words = readonly [title: string, text: string]
type Told = Pick<Order, 'user_id' | 'order_id' | 'product_type' | 'product_id' | 'title'>

function orderNotice({ order_id, product_type, product_id, title: name }: Told, [title, text]: Words): Wording {
  const content = paragraphs(`「${name}」${text}`, `订单号：${order_id}`)
  return { title, content, product_type, product_id, order_sn: order_id }
}

export const tellBuyer = (order: Told, words: Words) =>
  notify(order.user_id, MessageCategory.order, orderNotice(order, words))

/** Stages with a special wording for a product. */
const ownWords: Partial<Record<ProductType, Partial<Record<OrderStage, Words>>>> = {
  [ProductType.goods]: { toTravel: ['商品已发货', '已经寄出，请留意物流。'] },
  [ProductType.visa]: {
    underWay: ['签证办理中', '已受理，出签后会通知你。'],
    toReview: ['签证已出签', '已出签，祝你旅途愉快。'],
  },
}

/** What the buyer is told when an order has come to its present stage. */
function stageWords(order: Order): Words | undefined {
  const words: Partial<Record<OrderStage, Words>> = {
    toConfirm: ['支付成功', `已付款 ￥${formatFixed(order.amount)}，我们会尽快为你处理。`],
    toTravel: ['订单已确认', '已确认，详情请在订单里查看。'],
    toReview: ['等你来评价', '已完成，说说你的感受吧。'],
    cancelled: ['订单已取消', order.status === PaymentStatus.expired ? '超时未支付，已自动取消。' : '已取消。'],
    refunding: ['退款申请已提交', '的退款申请已收到，处理后会通知你。'],
    refunded: ['退款成功', `已退款 ￥${formatFixed(order.refund?.fee ?? order.amount)}，将按原支付方式退回。`],
  }
  return { ...words, ...ownWords[order.product_type] }[stageOf(order)]
}

const REFUND_ENDED: Words = ['退款申请已关闭', '的退款申请已关闭，订单继续有效。']

export function tellOfMove(before: Order, after: Order): void {
  const [from, to] = [stageOf(before), stageOf(after)]
  const words = from === 'refunding' && to !== 'refunded' ? REFUND_ENDED : stageWords(after)
  if (words && from !== to) tellBuyer(after, words)
}

/** A notice for each kind of product, about the first order that the first account has paid. */
function seededOrderNotices(): NoticeSeed[] {
  const paid = seededOrders().filter((order) => order.user_id === 1 && !order.pid && order.success_time)
  return Object.values(ProductType).flatMap((type) => {
    const order = paid.find(({ product_type }) => product_type === type)
    const words = order && stageWords(order)
    return words ? [[order.updated_at, orderNotice(order, words)]] : []
  })
}

seedNotices(MessageCategory.order, seededOrderNotices)
