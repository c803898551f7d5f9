import { expect, test } from 'vitest'
import { leftToRight } from './leftToRight'

test('what pays stands at the right, and what takes back at the left', () => {
  expect(leftToRight(['pay', 'plan', 'cancel'])).toEqual(['cancel', 'plan', 'pay'])
  expect(leftToRight(['voucher', 'seeRefund', 'withdrawRefund'])).toEqual(['withdrawRefund', 'voucher', 'seeRefund'])
})
