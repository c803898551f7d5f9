import { expect, test, vi } from 'vitest'
import { findPlace, type Place } from '@/app/place/findPlace'
import { HotelStay } from '@/app/place/HotelStay'
import { startController } from '@/navigation/testing'
import type { RoomPriceModel } from '@/service/api/hotel'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/BaseModel'
import { HotelRegion } from '@/service/model/kinds'
import { pause } from '@/util/async/wait'
import { HotelDetailsLogic } from './HotelDetailsLogic'

vi.mock('@/app/place/findPlace')
vi.mock('@/app/time/whenDayChanges')
vi.mock('@/service/MainService')
vi.mock('@/service/LogService')
vi.mock('../room/RoomTypeDialog.vue', () => ({ default: {} }))

test('the rooms go with their dates, and only the newest answer brings others', async () => {
  const answers: ((rooms: RoomPriceModel[]) => void)[] = []
  vi.mocked(MainService.hotelInfo).mockResolvedValue(ok({ id: 1, dida_id: 500001 }))
  vi.mocked(MainService.hotelRoomPriceList).mockImplementation(
    () => new Promise((resolve) => answers.push((data) => resolve(ok(data)))),
  )
  const stay = new HotelStay(new Date(2026, 4, 5))
  const argument = { type: HotelRegion.international, hotelSearchModel: { dida_id: 500001 }, stay }
  const { page } = startController(HotelDetailsLogic, argument)
  const after = async (step: () => unknown) => {
    step()
    await pause(0)
    return [page.roomListState, ...page.roomList.map(({ dida_id }) => dida_id)]
  }
  const moveTo = (day: number) => () => Object.assign(stay, { dates: [new Date(2026, 4, day), new Date(2026, 4, 20)] })

  await pause(0)
  expect(await after(() => answers[0]?.([{ dida_id: 5 }]))).toEqual(['success', 5])
  expect(await after(() => Object.assign(stay, { selectPeopleModel: { adult: 2, ageList: [] } }))).toEqual([
    'success',
    5,
  ])
  expect(await after(moveTo(6))).toEqual(['loading'])
  await after(moveTo(7))
  expect(await after(() => answers[2]?.([]))).toEqual(['empty'])
  expect(await after(() => answers[1]?.([{ dida_id: 6 }]))).toEqual(['empty'])
})

test.each([
  ['abroad', '泰国', true],
  ['in China', '中国', false],
  ['where the map service knows nothing', undefined, false],
])('a hotel that was kept tells by its place which guests it needs: %s', async (_, country, isInternational) => {
  vi.mocked(findPlace).mockResolvedValue(country ? ({ country } as Place) : undefined)
  vi.mocked(MainService.hotelInfo).mockResolvedValue(ok({ id: 1, latitude: 7.8, longitude: 98.3 }))
  vi.mocked(MainService.hotelRoomPriceList).mockResolvedValue(ok([]))
  const stay = new HotelStay(new Date(2026, 4, 5))
  const { page } = startController(HotelDetailsLogic, { hotelSearchModel: { dida_id: 500001 }, stay })
  await vi.waitFor(() => expect(page.roomListState).toBe('empty'))
  expect(page.isInternational).toBe(isInternational)
})
