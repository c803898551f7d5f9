import { ToastUtil } from '@/app/feedback/ToastUtil'
import { isWebAddress, openOutside } from '@/platform/outside/openOutside'
import { handOver, isInstalled, type OutsideApp } from '@/platform/outside/outsideApps'
import { PayType } from '@/service/model/kinds'
import { parseUrl } from '@/util/url'

const paymentApps: { payType: PayType; app: OutsideApp; links: string; missing?: string }[] = [
  { payType: PayType.weChat, app: 'wechat', links: 'weixin', missing: '拉起微信失败，请先安装微信' },
  { payType: PayType.alipay, app: 'alipay', links: 'alipay', missing: '拉起支付宝失败，请先安装支付宝' },
  { payType: PayType.unionPay, app: 'unionPay', links: 'upwrp' },
]

/** With the payment app on the phone, the provider's page stays hidden and only leads on to that app. */
export const hasPaymentApp = (payType: PayType): boolean =>
  paymentApps.some((one) => one.payType === payType && isInstalled(one.app))

/**
 * Hands a link of the payment provider to the app that it is for, and leaves web pages alone. Returns whether the person
 * agreed to pay there.
 */
export async function followPayLink(link: string): Promise<boolean> {
  const found = paymentApps.find(({ links }) => link.startsWith(links))
  if (found && isInstalled(found.app)) return (await handOver(found.app, '向沐程支付这笔订单')) === 'agreed'
  if (isWebAddress(link) || openOutside(link)) return false
  const scheme = parseUrl(link)?.protocol.slice(0, -1) ?? '未知'
  ToastUtil.showToast(found?.missing ?? `异常Scheme:${scheme}`)
  return false
}
