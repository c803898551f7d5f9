import { expect, test } from 'vitest'
import { ProductType } from '@/service/model/kinds'
import { buttonWords, rowStanding } from './orderStates'
import { productSummary, wordings } from './productSummary'
import { anOrder } from './testing'

const { tour, hotel, flight, visa } = ProductType

test.each([
  ['the payment counts first', tour, { status: 3, refund_status: 23, package_status: 15 }, '已取消 删除订单'],
  ['then the refund', tour, { refund_status: 23, package_status: 15, fee: 199.5 }, '已退款199.5元 删除订单'],
  ['a begun payment is none', tour, { status: 1, package_status: 15 }, '待支付 取消订单 去付款'],
  ['an unknown progress', tour, { package_status: 99 }, '进行中 申请退款 查看凭证'],
  ['a refund can be withdrawn', tour, { refund_status: 25 }, '退款中 查看凭证 查看退款 取消退款'],
  ['but not from a hotel', hotel, { refund_status: 20 }, '退款中 查看凭证 查看退款'],
  ['a paid gift', tour, { pid: '12', package_status: 15 }, '待评价 查看凭证'],
  ['an unpaid gift', tour, { pid: 12, status: 0 }, '待支付'],
  ['a refunded gift', tour, { pid: 12, refund_status: 23, fee: 0 }, '已退款0元'],
  ['no gift', tour, { pid: 'x', package_status: 17 }, '已完成 更多 删除订单 查看凭证'],
  ['a visa is never a gift', visa, { pid: 12, package_status: 12 }, '待确认 申请退款 上传材料'],
  ['a visa is not travelled', visa, { package_status: 13 }, '出签中 申请退款 查看材料'],
  ['a flight without a status', flight, { status: undefined }, '待支付 取消订单 去付款'],
  ['a flight without tickets', flight, {}, ''],
  ['a rebooking to pay', flight, { status: 0, flight_info: { status: 13 } }, '改签待支付 改签支付'],
  ['the same with a begun payment', flight, { status: 1, flight_info: { status: 13 } }, '待支付 取消订单 去付款'],
  ['a paid rebooking', flight, { refund_status: 20, flight_info: { status: 13 } }, '改签审核成功'],
  ['a flight that is over', flight, { flight_info: { status: 20 } }, '完成 删除订单'],
])('%s', (_, product_type, state, shown) => {
  const { label, hasMore, buttons } = rowStanding(anOrder({ product_type, ...state }))
  expect([label, ...(hasMore ? ['更多'] : []), ...buttons.map((button) => buttonWords[button])].join(' ')).toBe(shown)
})

test.each([
  [tour, { dates: ['2024-05-01', '2024-05-02', '2024-05-03'] }, '2024-05-01到2024-05-03 共3天'],
  [tour, { dates: [], product_info: { date: '2024-05-01' } }, '2024-05-01到2024-05-01 共1天'],
  [hotel, {}, '入住日期:到'],
])('the dates of product %i', (type, order, detail) => {
  expect(productSummary(order, type, wordings.list).detail).toBe(detail)
})
