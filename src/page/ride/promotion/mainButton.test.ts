import { expect, test } from 'vitest'
import { buttonFace, buttonOutcome, isSheetGreyed, type SaleState, sheetOutcome } from './mainButton'

const COMING = { hasStarted: false }
const OVER = { hasEnded: true }
const TOO_LATE = { order_end_time: '2020-01-01 00:00:00' }
const [NOT_BEGUN, ENDED] = ['活动暂未开始,敬请关注', '活动已结束']

const words = (outcome: ReturnType<typeof buttonOutcome>) => (typeof outcome === 'string' ? outcome : outcome.toast)

// Each text has the look, the label and the result of a tap for the main button, then the look and result for the
// sheet's.
test.each<[Partial<SaleState>, string]>([
  [{ type: 3 }, 'accent 立即预定 book | book'],
  [{ type: 3, ...OVER }, `grey ${ENDED} ${ENDED} | grey ${ENDED}`],
  [{ type: 2, status: 4, ...COMING }, `grey 查看订单 ${NOT_BEGUN} | grey ${NOT_BEGUN}`],
  [{ type: 2, status: 4 }, 'accent 查看订单 showOrders | grey nothing'],
  [{ status: 0 }, 'accent 去拼团 join | grey 尚未参与拼团'],
  [{ status: 2, over: 0 }, 'grey 已售罄 已售罄 | grey 尚未参与拼团'],
  [{ status: 1 }, 'accent 查看我的团 showGroup | grey 尚未拼团成功'],
  [{ status: 1, ...COMING }, `grey 立即预定 ${NOT_BEGUN} | grey ${NOT_BEGUN}`],
  [{ status: 0, ...OVER }, `grey ${ENDED} ${ENDED} | grey ${ENDED}`],
  [{ status: 1, ...OVER }, `accent 查看我的团 ${ENDED} | grey ${ENDED}`],
  [{ status: 3, over: 0, ...OVER }, 'accent 立即预定 book | book'],
  [{ status: 4, ...OVER }, `accent 查看订单 showOrders | grey ${ENDED}`],
  [{ status: 3, ...TOO_LATE }, `grey ${ENDED} ${ENDED} | grey ${ENDED}`],
  [{ status: undefined }, 'accent 立即预定 nothing | grey book'],
])('%o: %s', (given, expected) => {
  const state = { type: 1, hasStarted: true, hasEnded: false, ...given }
  const { look, label } = buttonFace(state)
  const inSheet = `${isSheetGreyed(state) ? 'grey ' : ''}${words(sheetOutcome(state))}`
  expect(`${look} ${label} ${words(buttonOutcome(state))} | ${inSheet}`).toBe(expected)
})
