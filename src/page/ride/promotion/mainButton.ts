import { isPast } from '@/booking/promotion/SaleClock'
import { BOOK, type ButtonFace, ENDED, firstOf, isOutside, NOT_BEGUN, type Outcome } from '@/booking/promotion/sale'
import type { Deal } from '@/service/api/promotion'
import { GroupStanding, PromotionType } from '@/service/model/kinds'

// What the buttons of a promoted ride say, and what a tap on them does. The two differ on purpose, also in the order of
// their rows. A grey button still answers a tap, by saying why.

export interface SaleState extends Pick<Deal, 'status' | 'over' | 'order_end_time'> {
  readonly type: PromotionType | undefined
  readonly hasStarted: boolean
  readonly hasEnded: boolean
}

const { groupBuy, flashSale } = PromotionType
const { inOpenGroup, inFullGroup, ordered } = GroupStanding

const SOLD_OUT = '已售罄'

const grey = (label: string): ButtonFace => ({ label, look: 'grey' })
const active = (label: string): ButtonFace => ({ label, look: 'accent' })

const isSoldOut = ({ status, over }: SaleState) => isOutside(status) && over === 0
const hasHadTheSale = ({ type, status }: SaleState) => type === flashSale && status === ordered

export function buttonFace(state: SaleState): ButtonFace {
  const { type, status, hasStarted, hasEnded } = state
  if (type !== groupBuy) {
    const label = hasHadTheSale(state) ? '查看订单' : hasEnded ? ENDED : BOOK
    return hasStarted && !hasEnded ? active(label) : grey(label)
  }
  return firstOf(
    [
      [isPast(state.order_end_time), grey(ENDED)],
      [isSoldOut(state), grey(SOLD_OUT)],
      [isOutside(status) && hasEnded, grey(ENDED)],
      [!hasStarted, grey(BOOK)],
      [status === inOpenGroup, active('查看我的团')],
      [isOutside(status), active('去拼团')],
      [status === ordered, active('查看订单')],
    ],
    active(BOOK),
  )
}

/** What a tap on the page's main button does. Visitors are sent to the login page before. */
export function buttonOutcome(state: SaleState): Outcome {
  const { type, status, hasStarted, hasEnded } = state
  if (!hasStarted) return { toast: NOT_BEGUN }
  if (type !== groupBuy) return hasEnded ? { toast: ENDED } : hasHadTheSale(state) ? 'showOrders' : 'book'
  return firstOf<Outcome>(
    [
      [isPast(state.order_end_time), { toast: ENDED }],
      [status === inFullGroup, 'book'],
      [status === ordered, 'showOrders'],
      [hasEnded, { toast: ENDED }],
      [isSoldOut(state), { toast: SOLD_OUT }],
      [status === inOpenGroup, 'showGroup'],
      [isOutside(status), 'join'],
    ],
    'nothing',
  )
}

export function isSheetGreyed(state: SaleState): boolean {
  if (state.type === groupBuy) return state.status !== inFullGroup || isPast(state.order_end_time)
  return !state.hasStarted || state.hasEnded || hasHadTheSale(state)
}

/** What a tap on the sheet's button does. After 'book', the sheet still checks whether everything is chosen. */
export function sheetOutcome(state: SaleState): Outcome {
  const { status, hasStarted, hasEnded } = state
  const isGroupBuy = state.type === groupBuy
  return firstOf<Outcome>(
    [
      [!hasStarted, { toast: NOT_BEGUN }],
      [isGroupBuy && isPast(state.order_end_time), { toast: ENDED }],
      [hasHadTheSale(state), 'nothing'],
      [hasEnded && status !== inFullGroup, { toast: ENDED }],
      [isGroupBuy && isOutside(status), { toast: '尚未参与拼团' }],
      [isGroupBuy && status === inOpenGroup, { toast: '尚未拼团成功' }],
    ],
    'book',
  )
}
