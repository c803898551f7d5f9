import type { Phase } from '@/booking/promotion/SaleClock'
import { BOOK, type ButtonFace, ENDED, firstOf, isOutside, NOT_BEGUN, type Outcome } from '@/booking/promotion/sale'
import type { Deal } from '@/service/api/promotion'
import { GroupStanding, PromotionType } from '@/service/model/kinds'

// What the main button of a tour's group buy or flash sale says, and what a tap on it does. The two tables differ on
// purpose, also in the order of their rows. A grey button still answers a tap, by saying why.

export interface DealState extends Pick<Deal, 'activity_type' | 'status' | 'over'> {
  readonly phase: Phase
}

const { inOpenGroup, inFullGroup, ordered } = GroupStanding

const SOLD_OUT = '该产品已售罄'

export const isGroupBuy = (deal: Pick<Deal, 'activity_type'> | undefined) =>
  deal?.activity_type === PromotionType.groupBuy

/** When the sale ends for this user. Once their group is full, they can order for longer than others can join one. */
export function ownEndOf(deal: Deal): string | undefined {
  const isSettled = isGroupBuy(deal) && (deal.status === inFullGroup || deal.status === ordered)
  return isSettled ? (deal.order_end_time ?? undefined) : deal.end_time
}

const ORDERS: ButtonFace = { label: '查看订单', look: 'buy' }

export function buttonFace(state: DealState): ButtonFace {
  const { status, over, phase } = state
  const isFlashSale = !isGroupBuy(state)
  return firstOf<ButtonFace>(
    [
      [!isFlashSale && status === ordered, ORDERS],
      [over === 0 && (isFlashSale || isOutside(status)), { label: '已售罄', look: 'grey' }],
      [phase === 'coming', { label: BOOK, look: 'grey' }],
      [phase === 'over', { label: ENDED, look: 'grey' }],
      [status === ordered, ORDERS],
      [isFlashSale || status === inFullGroup, { label: BOOK, look: 'buy' }],
      [status === inOpenGroup, { label: '查看我的团', look: 'accent' }],
      [isOutside(status), { label: '去拼团', look: 'accent' }],
    ],
    { ...ORDERS, look: 'accent' },
  )
}

/** What a tap on the button does. Visitors are sent to the login page before. */
export function buttonOutcome(state: DealState): Outcome {
  const { status, over, phase } = state
  const isFlashSale = !isGroupBuy(state)
  return firstOf<Outcome>(
    [
      [!isFlashSale && status === ordered, 'showOrders'],
      [!isFlashSale && isOutside(status) && over === 0, { toast: SOLD_OUT }],
      [phase === 'coming', { toast: NOT_BEGUN }],
      [phase === 'over', { toast: ENDED }],
      [status === ordered, 'showOrders'],
      [isFlashSale && (over ?? 0) <= 0, { toast: SOLD_OUT }],
      [isFlashSale || status === inFullGroup, 'book'],
      [status === inOpenGroup, 'showGroup'],
      [isOutside(status), 'join'],
    ],
    'showOrders',
  )
}
