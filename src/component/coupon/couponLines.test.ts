import { expect, test } from 'vitest'
import type { Coupon } from '@/service/api/coupon'
import { conditionLine } from '@/service/model/couponTerms'
import { collectButton, hasLapsed, isPastUsing, periodLine } from './couponLines'

const coupon = (values: Partial<Coupon>): Coupon => ({
  id: 1,
  name: '满减',
  type: 1,
  condition: '199.9',
  preferential_type: 1,
  preferential_line: 20,
  product_type: 0,
  activity_start_time: null,
  activity_end_time: null,
  activity_end_time_type: 0,
  total_end_time: null,
  total_end_time_type: 0,
  instructions: null,
  ...values,
})

const [START, END] = ['2026-05-01 00:00:00', '2026-06-30 23:59:59']
const now = new Date(2026, 6, 1).getTime()
const dated = { activity_start_time: START, activity_end_time: END, activity_end_time_type: 1 }

test('a threshold is named in whole yuan', () => {
  expect([conditionLine(coupon({})), conditionLine(coupon({ type: 0 }))]).toEqual(['满 199可用', '无门槛使用'])
})

test.each([
  [{}, '领券后0时00分内', false],
  [{ ...dated, activity_start_time: '', after_time: 86_399 }, '领券后23时59分内', false],
  [{ after_time: 86_400 }, '领券后1天内', false],
  [dated, `${START}至${END}`, true],
  [{ ...dated, activity_end_time_type: 0 }, `${START}至永久`, false],
])('the period of %j reads %s', (values, line, isOver) => {
  expect(periodLine(coupon(values))).toBe(line)
  expect(isPastUsing(coupon(values), now)).toBe(isOver)
})

test.each([
  [{ user_receive_num: 2, total_end_time_type: 1, total_end_time: END }, '已过期', true],
  [{ user_receive_num: 2, total_end_time_type: 1, total_end_time: '不久' }, '领取', false],
  [{}, '无库存', false],
  [{ user_receive_num: 2, receive_num: 2 }, '已领取', true],
  [{ user_receive_num: 2, receive_num: 1 }, '继续领取', false],
])('the button of %j says %s', (values, label, isOff) => {
  expect(collectButton(coupon(values), now, '无库存')).toEqual({ label, isOff })
})

test.each([
  [dated, true],
  [{ ...dated, activity_end_time: '2026-07-01 00:00:01', status: 2 }, false],
  [{ ...dated, activity_end_time_type: 0 }, false],
  [{ status: 2 }, true],
])('a held coupon with %j has expired: %s', (values, isOver) => {
  expect(hasLapsed(coupon(values), now)).toBe(isOver)
})
