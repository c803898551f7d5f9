import { expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { ok } from '@/service/model/BaseModel'
import { PayType, ProductType } from '@/service/model/kinds'
import { payWith } from './payOrder'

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
  ["while the provider's tab covers the app", 'https://pay.example/7', 'hidden', true],
  ['while the app is in view', 'https://pay.example/7', 'visible', false],
  ['for an order for nothing, without an address', '', 'visible', true],
])('%s: the payment page asks at once', async (_, address, visibilityState, mayHavePaid) => {
  vi.stubGlobal('document', { visibilityState })
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  await pay(address)
  expect(open.mock.lastCall?.[1]).toMatchObject({ mayHavePaid })
  expect(currentToast.value).toBeNull()
})
