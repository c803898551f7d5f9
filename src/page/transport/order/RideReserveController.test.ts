import { expect, test, vi } from 'vitest'
import { startController } from '@/app/state/testing'
import * as MainService from '@/service/MainService'
import { type BaseModel, noAnswer, ok } from '@/service/model/BaseModel'
import { transfer } from '../kinds'
import { RideReserveController } from './RideReserveController'

vi.mock('@/app/time/whenDayChanges')
vi.mock('@/service/MainService')

const refused = { code: null, message: '该套餐已下架', data: null }

test.each<[string, BaseModel<object | null>, boolean]>([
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
    const { page } = startController(RideReserveController, {
      kind: transfer,
      product: { id: 7, name: '机场接送' },
      lineId: 71,
      options: [],
      day: { date: '2099-01-02', price: 100 },
      number: 1,
    })
    await vi.waitFor(() => expect(page.order.line.isLoading).toBe(false))
    expect([page.order.journey.isFixed, page.shown.name]).toEqual([isFixed, '机场接送'])
  },
)
