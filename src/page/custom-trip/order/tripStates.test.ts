import { expect, test } from 'vitest'
import { stateOf } from './tripStates'

const now = new Date(2026, 4, 2, 10).getTime()

test.each([
  [0, '2026-05-01', 3, '进行中', ['plan', 'cancel']],
  [0, '2026-05-03', 3, '', []],
  [0, '2026-05-01', 1, '', []],
  [0, undefined, undefined, '', []],
  [7, '2026-05-01', 3, '拒绝退款', ['plan', 'cancel']],
  [7, '2026-05-03', 3, '拒绝退款', ['plan']],
  [12, '2026-05-01', 3, '取消退款', ['plan', 'refund']],
])('the state %i of a trip from %s for %s days reads "%s"', (status, play_start_date, day, text, buttons) => {
  expect(stateOf({ status, play_start_date, day }, now)).toMatchObject({ text, buttons })
})
