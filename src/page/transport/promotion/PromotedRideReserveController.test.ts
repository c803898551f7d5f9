import { expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/BaseModel'
import { PromotionType } from '@/service/model/kinds'
import { ferry } from '../kinds'
import { PromotedRideReserveController } from './PromotedRideReserveController'
import { findWay } from './ways'

vi.mock('@/service/MainService')

test('a discount that changes under the form is told, with the new sum', async () => {
  const [offer, day] = [
    { id: 31, index: 2, discount: 80 },
    { date: '2027-01-02', price: 100 },
  ]
  vi.mocked(MainService.userList).mockResolvedValue(ok([]))
  vi.mocked(MainService.getCombinationPrice).mockResolvedValue(ok([day]))
  vi.mocked(MainService.comboOfferDetails).mockResolvedValue(ok({ activity: { ...offer, discount: 90 } }))
  const { page, comeBack } = startController(PromotedRideReserveController, {
    kind: ferry,
    way: findWay(PromotionType.combo) ?? expect.fail(),
    offer,
    product: { id: 7 },
    line: { id: 71, title: '头等舱' },
    day,
    gifts: [],
  })
  page.order.fill({ number: 2 })
  expect(page.order.totalPrice).toBe(180)
  await comeBack()
  await vi.waitFor(() => expect(page.order.totalPrice).toBe(190))
  await vi.waitFor(() => expect(currentToast.value?.text).toBe('价格有变动，请核对新的总价'))
})
