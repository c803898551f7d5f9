import { expect, test } from 'vitest'
import { headingOf } from '@/booking/order/page/heading'
import { ProductType } from '@/service/model/kinds'
import { aMaterial, anApplicant, aVisaOrder } from '../testing'
import { standingOf, timesOf } from './visaOrder'

const half = anApplicant([aMaterial(1, 'a.jpg'), aMaterial(2)], [aMaterial(3)])
const done = anApplicant([], [aMaterial(3)])

test.each([
  [half, {}, { missing: 1, total: 2, button: '上传材料' }],
  [done, {}, { missing: 0, button: '查看材料' }],
  [done, { status: 0 }, { button: '上传材料' }],
  [half, { refund_status: 20 }, { button: '查看材料' }],
  [half, { refund_status: 21 }, { button: '上传材料' }],
  [half, { status: 3 }, { button: '查看材料' }],
])('an applicant %#', (applicant, state, standing) => {
  expect(standingOf(applicant, aVisaOrder(applicant, state))).toMatchObject(standing)
})

test.each([
  [{ status: 1 }, '待支付', '创建时间'],
  [{ status: 4 }, '已取消', '创建时间 取消时间'],
  [{ refund_status: 20 }, '退款中', '创建时间 付款时间 申请退款'],
  [{ refund_status: 25 }, '退款中', '创建时间 付款时间'],
  [{ package_status: 13 }, '出签中', '创建时间 付款时间'],
  [{ package_status: 17 }, '已完成', '创建时间 付款时间 完成时间'],
])('an order with %j is %s and shows %s', (state, title, labels) => {
  const order = aVisaOrder(half, state)
  expect(headingOf(order, 60, ProductType.visa)).toEqual({ title, line: expect.not.stringContaining('出行') })
  expect(timesOf(order).map(({ label }) => label)).toEqual(labels.split(' '))
})
