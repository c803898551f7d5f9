import { expect, test, vi } from 'vitest'
import { refuseOrder, startController } from '@/app/state/testing'
import { Controller } from '@/navigation/controller'
import type { DatePrice } from '@/service/api/common'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/ServiceAnswer'
import { TourOrderForm } from './TourOrderForm'

vi.mock('@/app/time/whenDayChanges')
vi.mock('@/service/MainService')

const date = '2027-01-02'
const [mother, child] = [
  { id: 1, type: 2 },
  { id: 3, type: 1 },
]

/** Opens the order form of a user whose travellers are a mother and her child. */
function open(day: DatePrice, days: DatePrice[], isChild = false) {
  vi.mocked(MainService.userList).mockResolvedValue(ok([mother, child]))
  return startController(
    class extends Controller {
      readonly form = new TourOrderForm(this.entry, {
        tour: { id: 7, title: '跳岛', is_children: 1 },
        line: { id: 71, title: '长尾船' },
        day,
        isChild,
        days: async () => ok(days),
        request: vi.fn(),
      })
    },
  )
}

test.each<[string, DatePrice[], unknown[]]>([
  ['at a new price', [{ date, price: 599, children_price: 300 }], [899, 1, 1, undefined]],
  ['without a price for children', [{ date, price: 599 }], [599, 1, 0, `${date}暂无儿童报价，请重新选择日期`]],
  ['without one for adults', [{ date, children_price: 300 }], [300, 0, 1, `${date}暂无成人报价，请重新选择日期`]],
  ['off sale', [{ date: '2027-01-03', price: 599 }], [0, 0, 0, `${date}已不可预订，请重新选择日期`]],
])('a family whose day is now %s', async (_, days, expected) => {
  const { page } = open({ date, price: 500, children_price: 200, markup: 20 }, days)
  const { form } = page
  form.count('child', 1)
  await vi.waitFor(() => expect(form.travellers.chosen).toHaveLength(2))
  expect([form.totalPrice, form.complaint]).toEqual([740, undefined])
  await refuseOrder()
  await vi.waitFor(() => expect([form.totalPrice, form.adultNum, form.childNum, form.complaint]).toEqual(expected))
})

test('a child can go alone, also on a day without a price for adults', async () => {
  const { form } = open({ date, children_price: 200 }, [], true).page
  await vi.waitFor(() => expect(form.travellers.chosen).toHaveLength(2))
  expect(form.complaint).toBe('出行人或预定人数不符')
  form.travellers.toggle(mother)
  expect([form.complaint, form.coupon.realPrice]).toEqual([undefined, 200])
})
