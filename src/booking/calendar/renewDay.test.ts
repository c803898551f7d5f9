import { expect, test, vi } from 'vitest'
import { Controller } from '@/navigation/controller'
import { startController } from '@/navigation/testing'
import { ok } from '@/service/model/BaseModel'
import { NOT_QUOTED } from '@/util/money'
import { offeredDay, renewDay } from './renewDay'

const days = [
  { date: '2027-01-02', price: NOT_QUOTED },
  { date: '2027-01-03', price: 420 },
  { date: '2027-01-05', price: 399 },
]

test.each([
  ['2027-01-05', '2027-01-05'],
  ['2027-01-02', '2027-01-02'],
  ['2027-01-01', '2027-01-03'],
  ['2027-01-06', undefined],
])('%s becomes %s', (chosen, offered) => {
  expect(offeredDay(days, chosen)?.date).toBe(offered)
})

test("an order form's day follows what is offered, in its place", async () => {
  const day = { date: '2027-01-01', price: 399 }
  class FormController extends Controller {
    override onInit() {
      renewDay(day, async () => ok(days))
    }
  }
  const { comeBack } = startController(FormController)
  await comeBack()
  await vi.waitFor(() => expect(day).toEqual({ date: '2027-01-03', price: 420 }))
})
