import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import { seeStates } from '../connection/seeStates'
import type { PayType, ProductType } from '../model/kinds'
import { type OrderState, statesOfOrder } from '../model/orderStage'
import {
  appPlatform,
  type KINDS,
  type OrderedFact,
  orderIn,
  PAGE_SIZE,
  type Paged,
  type PayStart,
  startPayment,
} from './common'
import type { Routing } from './flight'
import type { OrderedGoods } from './shop'
import type { OrderedVisa } from './visa'

export interface PayWay {
  /** What an order sends as `pay_config_id`. */
  id: number
  name: string
  img: string
  pay_type: PayType
}

export const payList = () => main.get<PayWay[]>('/recharge/paylist', appPlatform(), WITH_TOKEN)

export const rePay = (parameters: { order_id: string } & PayStart) =>
  startPayment('/recharge/payRestart', parameters, FOLLOWS_UP)

/** `status` 2: paid. */
export const rechargeStatus = (parameters: { order_id: string }) =>
  main.get<{ status: number }>('/recharge/pay_status', parameters, WITH_TOKEN)

/** What was bought, beyond its title. */
export interface ProductInfo extends OrderedGoods, OrderedVisa {
  [KINDS]?: TourFacts | RideFacts | HotelFacts | FlightFacts | OrderedGoods | OrderedVisa
  parameters?: OrderedGoods['parameters'] & OrderedVisa['parameters']
  /** Transfers and ferries: the day of the ride. */
  date?: string
  /** Whom to call; hotels have the two keys below, tours none. */
  username?: string
  phone?: string
  contact_email?: string
  contact_phone?: string
  /** A hotel's picture. */
  img?: string
  hotel_id?: number
  /** A hotel's stay, or the price of one place on a ferry. */
  base?: { in_date?: string; out_date?: string; price?: string | number }
  /** Who rides. */
  members?: { name: string }[]
  fromCityName?: string
  toCityName?: string
  /** 1 one way, 2 a return trip. */
  tripType?: number | string
  routing?: Routing
  /** Who flies what, if not all passengers of a flight order fly the same. */
  parties?: { names: string[]; routing: Routing }[] | null
}
type TourFacts = Pick<ProductInfo, 'date'>
type RideFacts = Pick<ProductInfo, 'date' | 'username' | 'phone' | 'members'> & { base: { price: string } }
type HotelFacts = Pick<ProductInfo, 'hotel_id' | 'img' | 'contact_email' | 'contact_phone'> & {
  base: { in_date: string; out_date: string }
}
type FlightFacts = Pick<
  ProductInfo,
  'fromCityName' | 'toCityName' | 'tripType' | 'routing' | 'parties' | 'username' | 'phone'
>

/** The fields of an order that depend on what was ordered. */
export interface OrderedProduct {
  title?: string
  /** A tour's picture. */
  thumbnails_v2?: { w88_h75?: { url: string } } | null
  /** The picture of a transfer or ferry. */
  thumbnails?: { w82_h82?: { url: string } } | null
  /** A tour's days, first to last. */
  dates?: string[] | null
  /** The price of one place in a transfer; of goods, their sum before the coupon. */
  disAmount?: string | number | null
  product_info?: ProductInfo | null
  lines?: OrderedFact[]
  /** How far a flight's tickets have come. */
  flight_info?: { status: number } | null
}

export interface RefundRule {
  id: number
  title: string
  explain: string
}

/** What the staff put on an order when they confirm it. */
export interface Voucher {
  introduce: string
  images?: string[]
}

/** An order, in the list and on its own page. Money is text, shown as it comes: "99.50". */
export interface OrderRecord extends OrderState, OrderedProduct {
  /** What requests send for an invoice or a review, or to confirm that goods have arrived. */
  id: number
  /** The number that travellers see, and all other requests send. */
  order_id: string
  product_type: ProductType
  product_id?: number
  /** Above 0: this order is a gift, which came with the order of that id. */
  pid?: number | string | null
  /** Due, paid, and refunded. */
  amount: string
  realAmount: string
  fee?: string | number | null
  /** Until when it can be paid. */
  out_time?: string | null
  created_at: string
  /** When it was paid. */
  success_time?: string | null
  /** Of a cancelled order: when that was. */
  updated_at?: string | null
  /** When its refund was asked for. */
  refund_time?: string | null
  voucher?: Voucher | null
  rule_explain?: RefundRule[]
  is_invoice?: boolean
  invoice_id?: number | null
}

export type OrderKey = { type: ProductType; order_id: string }

/** `status`: 0 all, 1 to be paid, 2 to be confirmed or sent, 3 to come, 4 to be reviewed, 5 with a refund. */
export const orderList = (parameters: { status: number; page: number; type: ProductType }) =>
  seeStates(
    main.get<Paged<OrderRecord>>('/order/mineV2', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN),
    (data) => data?.result?.map(statesOfOrder) ?? [],
  )

export const orderInfo = ({ type, order_id }: OrderKey) =>
  seeStates(
    orderIn(main.get<OrderRecord>('/order/info', { type, order_id }, WITH_TOKEN), (order) => ({
      ...order,
      order_id: order.order_id || order_id,
      product_type: order.product_type ?? type,
    })),
    (order) => [statesOfOrder(order)],
  )

export const orderCancel = (parameters: { order_id: string }) => main.get('/order/cancel', parameters, FOLLOWS_UP)

export const orderDelete = (parameters: { order_id: string }) => main.get('/order/delete', parameters, FOLLOWS_UP)

export interface RefundReason {
  id: number
  reason: string
}

/** What a refund would bring now, and the reasons to choose from. */
export interface RefundQuote {
  list: RefundReason[]
  can_refund_fee: string | number
  /** The rule that applies; 0: nothing comes back. */
  refund_rule_id: number
}

export const preRefund = (parameters: OrderKey) => main.get<RefundQuote>('/order/pre_refund', parameters, WITH_TOKEN)

export const refundRule = (parameters: OrderKey) =>
  main.get<RefundRule[]>('/order/rule_explain', parameters, WITH_TOKEN)

export interface StoredRefund {
  id: number | null
  /** The reason. */
  refund_id: number
  apply_fee: string | number
  caption: string | null
  /** The addresses of the evidence, as the text of a JSON list. */
  assets: string | null
  other_info: { phone?: string | null; refund_rule_id?: number | null } | null
}

export const refundInfo = (parameters: { order_id: string }) =>
  main.get<StoredRefund>('/order/refund_info', parameters, WITH_TOKEN)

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
  /** The sum that the form said would come back. If it would be another by now, the back end refuses the request. */
  shown_fee?: string
}

export const orderRefundV2 = ({ assets, ...parameters }: RefundRequest) =>
  main.get('/order/refund_v2', { ...parameters, assets: JSON.stringify(assets) }, WRITES)

export const orderRefundCancel = (parameters: { order_id: string }) =>
  main.get('/order/refund/cancel', parameters, FOLLOWS_UP)
