import { expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import { keepPlace } from '@/app/restart'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { ok } from '@/service/model/BaseModel'
import { PayType, ProductType } from '@/service/model/kinds'
import { payWith } from './payOrder'

vi.mock('@/app/restart')
vi.mock('@/platform/outside/openOutside', () => ({
  isWebAddress: Boolean,
  openOutside: Boolean,
  openWaitingTab: () => ({ sendTo: Boolean, close() {} }),
}))

function pay(pay_url: string) {
  const from = { isOpen: true, isCovered: true } as Entry
  const request = async () => ok({ order_id: '7', pay_url })
  return payWith({ from, type: ProductType.tour, request }, { id: 1, name: '', img: '', pay_type: PayType.weChat })
}

test.each([
  ["the provider's tab covers the app before there is an order", 'hidden', 1],
  ['the app is in view', 'visible', 0],
])('while %s (%s), the payment page is kept %d times', async (_, visibilityState, times) => {
  vi.stubGlobal('document', Object.assign(new EventTarget(), { visibilityState }))
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  await pay('https://pay.example/7')
  expect(open).toHaveBeenCalledOnce()
  expect(keepPlace).toHaveBeenCalledTimes(times)
  vi.clearAllMocks()
})

test('an order for nothing has no address to follow, and its page asks at once', async () => {
  vi.stubGlobal('document', { visibilityState: 'visible' })
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  await pay('')
  expect(open.mock.lastCall?.[1]).toMatchObject({ mayHavePaid: true })
  expect(currentToast.value).toBeNull()
})
