import { expect, test, vi } from 'vitest'
import { keepPlace } from '@/app/restart'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { ok } from '@/service/model/BaseModel'
import { PayType, ProductType } from '@/service/model/kinds'
import { payWith } from './payOrder'

vi.mock('@/app/restart')
vi.mock('@/platform/outside/openOutside', () => ({
  isWebAddress: () => true,
  openWaitingTab: () => ({ sendTo: () => true }),
}))

test.each([
  ["the provider's tab covers the app before there is an order", 'hidden', 1],
  ['the app is in view', 'visible', 0],
])('while %s (%s), the payment page is kept %d times', async (_, visibilityState, times) => {
  vi.stubGlobal('document', Object.assign(new EventTarget(), { visibilityState }))
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  const from = { isOpen: true, isCovered: true } as Entry
  const request = async () => ok({ order_id: '7', pay_url: 'https://pay.example/7' })
  await payWith({ from, type: ProductType.tour, request }, { id: 1, name: '', img: '', pay_type: PayType.weChat })
  expect(open).toHaveBeenCalledOnce()
  expect(keepPlace).toHaveBeenCalledTimes(times)
  vi.clearAllMocks()
})
