import { expect, test } from 'vitest'
import { priceOn } from '../../../src/booking/datePrice.ts'
import type { DatePrice } from '../../../src/service/api/common.ts'
import { formatFixed } from '../../../src/util/money.ts'
import { describeOrder } from '../../order/life.ts'
import { logIn } from '../../testing.ts'
import { daysOf, findLine, type Line, linesOf, takesChildren } from './line.ts'
import { tourOrders } from './order.ts'
import { tours } from './seed/tours.ts'

const [MOTHER, FATHER, CHILD, STRANGER] = [1, 2, 3, 6]
const app = await logIn()
const line = findLine(1011)
const day = daysOf(line)[3] ?? expect.unreachable()

const book = (values: object) =>
  app.post('/recharge/payStart', { meal_id: line.id, date: day.date, members: [MOTHER], pay_config_id: 11, ...values })

test('a tour is priced by its day and by who travels, less the coupon', async () => {
  const held: { id: number; name: string }[] = (await app.get('/coupon/use?product_type=1&product_id=1')).data.result
  const user_coupon_id = held.find(({ name }) => name === '老朋友出游礼')?.id
  const { order_id } = (await book({ members: [MOTHER, CHILD, FATHER], user_coupon_id, amount: 1 })).data
  const [order = expect.unreachable()] = tourOrders.list({ order_id })
  const total = 2 * Number(priceOn(day)) + Number(priceOn(day, true))
  expect(order).toMatchObject({ total, amount: total - 40, product_id: 1 })
  expect(describeOrder(order).dates).toEqual([day.date])
})

/** The first line of that kind among all tours, on its last such day: the first one may go while the tests run. */
function offer(isSuch: (line: Line, day: DatePrice) => boolean) {
  const found = tours.flatMap(linesOf).find((line) => daysOf(line).some((day) => isSuch(line, day)))
  return found && { meal_id: found.id, date: daysOf(found).findLast((day) => isSuch(found, day))?.date }
}

test.each([
  ['请选择出行人', { members: [] }],
  ['出行人不能重复', { members: [MOTHER, MOTHER] }],
  ['游客信息不存在', { members: [STRANGER] }],
  ['该日期不可预订', { date: '2020-01-01' }],
  ['暂无报价，无法预定', { ...offer((_, day) => day.price === -1) }],
  [`应付金额已变为￥${formatFixed(priceOn(day))}，请核对后重新提交`, { shown_amount: '1.00' }],
  ['林小满的信息已在别处修改，请核对后重新提交', { shown_travellers: ['林小满 440106199605210000'] }],
  ['该行程不接待儿童', { ...offer(({ tour }) => !takesChildren(tour)), members: [CHILD] }],
])('an order is refused with %s', async (message, values) => {
  expect((await book(values)).message).toBe(message)
})
