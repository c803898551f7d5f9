import { WITH_TOKEN } from '../BaseService'
import type { ProductType } from '../kinds'
import { main } from '../main'
import { appPlatform, PAGE_SIZE, startPayment } from './common'

export interface PayWay {
  /** What an order sends as `pay_config_id`. */
  id: number
  name: string
  img: string
  /** 2 WeChat Pay, 3 Alipay, 5 UnionPay. */
  pay_type: number
}

export const payList = () => main.get<PayWay[]>('/recharge/paylist', appPlatform(), WITH_TOKEN)

export const rePay = (parameters: { order_id: string; pay_config_id: number }) =>
  startPayment('/recharge/payRestart', parameters)

/** `status` 2: paid. */
export const rechargeStatus = (parameters: { order_id: string }) =>
  main.get<{ status: number }>('/recharge/pay_status', parameters, WITH_TOKEN)

export const orderList = (parameters: { status: number; page: number; type: ProductType }) =>
  main.get('/order/mineV2', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const orderInfo = (parameters: { type: ProductType; order_id: string }) =>
  main.get('/order/info', parameters, WITH_TOKEN)

export const orderCancel = (parameters: { order_id: string }) => main.get('/order/cancel', parameters, WITH_TOKEN)

export const orderDelete = (parameters: { order_id: string }) => main.get('/order/delete', parameters, WITH_TOKEN)

/** What a refund would bring, and the reasons to choose from. */
export const preRefund = (parameters: { type: ProductType; order_id: string }) =>
  main.get('/order/pre_refund', parameters, WITH_TOKEN)

export const refundRule = (parameters: { type: ProductType; order_id: string }) =>
  main.get('/order/rule_explain', parameters, WITH_TOKEN)

export const refundInfo = (parameters: { order_id: string }) => main.get('/order/refund_info', parameters, WITH_TOKEN)

export type RefundRequest = {
  /** The earlier request that this one replaces. */
  id?: number
  order_id: string
  /** The reason. */
  refund_id: number
  phone: string
  caption: string
  /** The addresses of the pictures. */
  assets: string[]
}

export const orderRefundV2 = ({ assets, ...parameters }: RefundRequest) =>
  main.get('/order/refund_v2', { ...parameters, assets: JSON.stringify(assets) }, WITH_TOKEN)

export const orderRefundCancel = (parameters: { order_id: string }) =>
  main.get('/order/refund/cancel', parameters, WITH_TOKEN)
