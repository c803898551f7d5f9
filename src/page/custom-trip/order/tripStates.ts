import { AppTime, momentOf } from '@/app/time/AppTime'
import type { CustomOrder } from '@/service/api/custom-trip'
import { CustomTripStatus } from '@/service/model/kinds'
import { DAY } from '@/util/time'

export const buttonWords = {
  cancel: '取消订单',
  delete: '删除订单',
  plan: '查看方案',
  pay: '去付款',
  refund: '申请退款',
  seeRefund: '查看退款',
} as const

export type TripButton = keyof typeof buttonWords

export interface TripState {
  readonly text: string
  readonly colour: string
  readonly buttons: readonly TripButton[]
  /** The heading of the order's page, and the line below it. */
  readonly title: string
  readonly line: string
  /** The order has reached all steps whose `tag` isn't higher than this. */
  readonly progress: number
}

export const steps = [
  { name: '待方案规划', tag: 1 },
  { name: '待确认', tag: 2 },
  { name: '待支付', tag: 3 },
  { name: '预定成功', tag: 4 },
  { name: '交易成功', tag: 13 },
]

const [GREEN, RED, ORANGE, GREY, BLACK] = ['#0eaa68', '#ff662c', '#f59a23', '#999999', '#222222']

type Row = [text: string, colour: string, title: string, line: string, progress: number, buttons?: TripButton[]]

/** A state without buttons of its own offers the plan and, while people are on the trip, the button to cancel. */
const rows: Record<number, Row> = {
  [CustomTripStatus.sent]: ['待规划', GREEN, '待规划', '待平台接单', 1, ['cancel']],
  [CustomTripStatus.planned]: ['待确认', GREEN, '待确认', '待用户方案确认', 2, ['cancel', 'plan']],
  [CustomTripStatus.accepted]: ['待支付', RED, '待支付', '等待支付订单', 3, ['cancel', 'plan', 'pay']],
  [CustomTripStatus.paid]: ['已支付(在线支付)', ORANGE, '预定成功', '订单支付成功', 4, ['plan', 'refund']],
  [CustomTripStatus.paidOffline]: ['已支付(线下支付)', ORANGE, '预定成功', '订单支付成功', 4, ['plan', 'refund']],
  [CustomTripStatus.refundAsked]: ['退款申请', GREY, '退款申请', '等待平台处理', 3, ['plan', 'seeRefund']],
  [CustomTripStatus.refundRefused]: ['拒绝退款', GREY, '退款申请', '拒绝退款', 3],
  [CustomTripStatus.refunded]: ['同意退款(线上)', GREY, '退款申请', '同意退款', 3, ['plan', 'delete']],
  [CustomTripStatus.refundedOffline]: ['同意退款(线下)', GREY, '退款申请', '同意退款', 3, ['plan', 'delete']],
  [CustomTripStatus.timedOut]: ['支付超时', RED, '支付超时', '支付超时', 3, ['cancel']],
  [CustomTripStatus.cancelled]: ['已取消', ORANGE, '取消订单', '订单已取消', 3, ['delete']],
  [CustomTripStatus.refundWithdrawn]: ['取消退款', GREY, '退款申请', '取消退款', 12, ['plan', 'refund']],
  [CustomTripStatus.completed]: ['已完成', BLACK, '交易成功', '订单交易成功', 13, ['plan', 'cancel']],
  [CustomTripStatus.toTravel]: ['未出行', BLACK, '支付成功', '未出行', 4, ['plan', 'refund']],
}

function isUnderWay({ play_start_date, day }: Pick<CustomOrder, 'play_start_date' | 'day'>, now: number): boolean {
  const start = momentOf(play_start_date)?.getTime()
  return start !== undefined && start < now && now < start + (day ?? 0) * DAY
}

export function stateOf(
  order: Pick<CustomOrder, 'status' | 'play_start_date' | 'day'>,
  now = AppTime.milliServerNow,
): TripState {
  const isOn = isUnderWay(order, now)
  const words = isOn ? '进行中' : ''
  const status = order.status ?? 0
  const [text, colour, title, line, progress, buttons] = rows[status] ?? [
    words,
    isOn ? GREEN : GREY,
    words,
    words,
    status,
  ]
  const usual: TripButton[] = isOn ? ['plan', 'cancel'] : status in rows ? ['plan'] : []
  return { text, colour, title, line, progress, buttons: buttons ?? usual }
}
