import { expect, test } from 'vitest'
import { buttonFace, buttonOutcome, type DealState } from './mainButton'

const FLASH = { activity_type: 2 } as const

// Each text has the button's look, its label, and the result of a tap.
test.each<[Partial<DealState>, string]>([
  [{ status: 4, phase: 'over', over: 0 }, 'buy 查看订单 showOrders'],
  [{ status: 2, over: 0, phase: 'coming' }, 'grey 已售罄 该产品已售罄'],
  [{ status: 2 }, 'accent 去拼团 join'],
  [{ status: 0, over: undefined }, 'accent 去拼团 join'],
  [{ status: 0, phase: 'coming' }, 'grey 立即预定 活动暂未开始,敬请关注'],
  [{ status: 1, over: 0 }, 'accent 查看我的团 showGroup'],
  [{ status: 3, over: 0 }, 'buy 立即预定 book'],
  [{ status: 3, phase: 'over' }, 'grey 活动已结束 活动已结束'],
  [{ status: undefined }, 'accent 查看订单 showOrders'],
  [FLASH, 'buy 立即预定 book'],
  [{ ...FLASH, over: 0, phase: 'coming' }, 'grey 已售罄 活动暂未开始,敬请关注'],
  [{ ...FLASH, over: undefined }, 'buy 立即预定 该产品已售罄'],
  [{ ...FLASH, status: 4 }, 'buy 查看订单 showOrders'],
  [{ ...FLASH, status: 4, over: 0 }, 'grey 已售罄 showOrders'],
  [{ ...FLASH, status: 4, phase: 'over' }, 'grey 活动已结束 活动已结束'],
])('%o: %s', (given, expected) => {
  const state: DealState = { activity_type: 1, phase: 'running', status: 0, over: 3, ...given }
  const { look, label } = buttonFace(state)
  const outcome = buttonOutcome(state)
  expect(`${look} ${label} ${typeof outcome === 'string' ? outcome : outcome.toast}`).toBe(expected)
})
