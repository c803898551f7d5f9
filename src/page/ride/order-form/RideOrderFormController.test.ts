import { expect, test, vi } from 'vitest'
import { inputToKeep, restoreInput } from '@/app/state/keepInput'
import { startController } from '@/app/state/testing'
import * as MainService from '@/service/MainService'
import { noAnswer, ok, type ServiceAnswer } from '@/service/model/ServiceAnswer'
import { transfer } from '../kinds'
import { RideOrderFormController } from './RideOrderFormController'

vi.mock('@/app/time/whenDayChanges')
vi.mock('@/service/MainService')

const choice = {
  kind: transfer,
  product: { id: 7, name: '机场接送' },
  lineId: 71,
  options: [],
  day: { date: '2099-01-02', price: 100 },
  number: 1,
}
const refused = { code: null, message: '该套餐已下架', data: null }

test.each<[string, ServiceAnswer<object | null>, boolean]>([
  ['names the airport', ok({ type: 1, address: '机场' }), true],
  ['names none', ok({ type: 1 }), false],
  ['is empty', ok(null), false],
  ['is refused', refused, false],
  ['is lost', noAnswer(), true],
])(
  "the airport can be typed unless the line tells it or may still do so: the line's record %s",
  async (_, answer, isFixed) => {
    vi.mocked(MainService.userList).mockResolvedValue(ok([]))
    vi.mocked(MainService.transferOrderInfo).mockResolvedValue(answer as never)
    const { page } = startController(RideOrderFormController, choice)
    await vi.waitFor(() => expect(page.form.line.isLoading).toBe(false))
    expect([page.form.route.isFixed, page.shown.name]).toEqual([isFixed, '机场接送'])
  },
)

test.each([
  ['the same transfer again', {}, { start: '机场', end: '酒店', number: 2 }],
  ['it for three people', { number: 3 }, { start: '机场', end: '酒店', number: 3 }],
  ['the way back to the airport', { lineId: 72 }, { start: '', end: '机场', number: 1 }],
])('after the phone has ended the form, who orders %s finds what fits', async (_, chosen, found) => {
  vi.mocked(MainService.userList).mockResolvedValue(ok([]))
  vi.mocked(MainService.transferOrderInfo).mockImplementation(async ({ line_id }) =>
    ok({ id: line_id, type: line_id === 71 ? 1 : 2, address: '机场' }),
  )
  const { page, entry } = startController(RideOrderFormController, choice)
  await vi.waitFor(() => expect(page.form.route.start).toBe('机场'))
  page.form.route.type('end', '酒店')
  page.form.fill({ number: 2 })
  entry.wasTypedIn = true
  restoreInput(JSON.parse(JSON.stringify(inputToKeep())))
  entry.close()

  const { form } = startController(RideOrderFormController, { ...choice, ...chosen }).page
  await vi.waitFor(() => expect(form.line.isLoading).toBe(false))
  const { start, end } = form.route
  expect({ start, end, number: form.number }).toEqual(found)
})
