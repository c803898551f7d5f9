import { expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import { followPayLink } from './paymentApps'

// Outside a tap a browser opens nothing.
vi.stubGlobal('navigator', { userActivation: { isActive: false } })

test.each([
  ['weixin://wap/pay?x=1', '拉起微信失败，请先安装微信'],
  ['alipays://platformapi', '拉起支付宝失败，请先安装支付宝'],
  ['upwrp://pay', '异常Scheme:upwrp'],
  ['javascript:alert(1)', '异常Scheme:javascript'],
  ['', '异常Scheme:未知'],
  ['https://pay.example/', undefined],
])('a link "%s" that no app takes says %s', async (link, words) => {
  currentToast.value = null
  expect(await followPayLink(link)).toBe(false)
  expect(currentToast.value).toEqual(words ? expect.objectContaining({ text: words }) : null)
})
