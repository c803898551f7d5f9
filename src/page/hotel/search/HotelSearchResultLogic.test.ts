import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { HotelStay } from '@/app/place/HotelStay'
import { Entry } from '@/navigation/Entry'
import { startController } from '@/navigation/testing'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/BaseModel'
import { HotelRegion } from '@/service/model/kinds'
import { HotelSearchResultLogic } from './HotelSearchResultLogic'

vi.mock('@/service/MainService')

test("dates that changed on a hotel's page are searched once the list is on top again", async () => {
  const search = vi.mocked(MainService.hotelSearch).mockResolvedValue(ok<[]>([]))
  const isOnTop = ref(true)
  vi.spyOn(Entry.prototype, 'isOnTop', 'get').mockImplementation(() => isOnTop.value)
  const stay = new HotelStay(new Date(2026, 4, 5))
  const form = { type: HotelRegion.international, locationName: '普吉岛', cityCode: 'HKT', hotelKey: '', stay }
  startController(HotelSearchResultLogic, form)
  const visitHotel = async (change = () => {}) => {
    isOnTop.value = false
    change()
    await nextTick()
    isOnTop.value = true
    await nextTick()
  }

  await visitHotel()
  await visitHotel(() => {
    stay.dates = [new Date(2026, 5, 1), new Date(2026, 5, 3)]
  })
  await visitHotel()
  expect(search.mock.calls.map(([{ in_date }]) => in_date)).toEqual(['2026-05-05', '2026-06-01'])
})
