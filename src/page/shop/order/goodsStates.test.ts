import { expect, test } from 'vitest'
import { anOrder } from '@/booking/order/testing'
import { goodsHeading, goodsStanding } from './goodsStates'

test.each([
  [{ status: 1, refund_status: 23 }, '待支付', '若未付款，订单将于1:30后自动关闭', ['pay', 'cancel']],
  [{ refund_status: 23, package_status: 15, fee: '59.00' }, '已退款 ￥59.00', '订单已退款', ['delete']],
  [{ refund_status: 25, package_status: 12 }, '退款中', '订单正在退款，等待处理', ['withdrawRefund', 'seeRefund']],
  [{ package_status: 13 }, '待收货', '包裹已发货', ['parcel', 'receive', 'refund']],
  [{ package_status: 14 }, '进行中', '订单进行中', []],
  [{ package_status: 12, pid: '12' }, '待发货', '等待商家发货', []],
])('%j reads %s', (values, title, line, buttons) => {
  const order = anOrder(values)
  expect(goodsHeading(order, 90)).toEqual({ title, line })
  expect(goodsStanding(order).buttons).toEqual(buttons)
})
