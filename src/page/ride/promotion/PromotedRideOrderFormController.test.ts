import { expect, test, vi } from 'vitest'
import { refuseOrder, startController } from '@/app/state/testing'
import * as MainService from '@/service/MainService'
import { PromotionType } from '@/service/model/kinds'
import { ok } from '@/service/model/ServiceAnswer'
import { ferry } from '../kinds'
import { PromotedRideOrderFormController } from './PromotedRideOrderFormController'
import { findPromotion } from './promotions'

vi.mock('@/app/time/whenDayChanges')
vi.mock('@/service/MainService')

test('a discount that has changed holds once an order was refused for it', async () => {
  const [offer, day] = [
    { id: 31, index: 2, discount: 80 },
    { date: '2027-01-02', price: 100 },
  ]
  vi.mocked(MainService.userList).mockResolvedValue(ok([]))
  vi.mocked(MainService.getCombinationPrice).mockResolvedValue(ok([day]))
  vi.mocked(MainService.comboOfferDetails).mockResolvedValue(ok({ activity: { ...offer, discount: 90 } }))
  const { page } = startController(PromotedRideOrderFormController, {
    kind: ferry,
    promotion: findPromotion(PromotionType.combo) ?? expect.fail(),
    offer,
    product: { id: 7 },
    line: { id: 71, title: '头等舱' },
    day,
    gifts: [],
  })
  page.form.fill({ number: 2 })
  expect(page.form.totalPrice).toBe(180)
  await refuseOrder()
  await vi.waitFor(() => expect(page.form.totalPrice).toBe(190))
})
