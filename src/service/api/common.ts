import { Env } from '../Env'
import { channelId } from '../installation'

/** What most lists answer: one page of them, and how many there are in all. */
export interface Paged<Item> {
  result: Item[]
  total: number
}

export const PAGE_SIZE = 20

/** Dated prices are read a year at a time. */
export const PRICE_DAYS = 366

/** The order of comments and replies. */
export const BY_DATE = { order_field: 'created_at' }

/** An order that was created, and the address where it is paid. */
export interface PaymentStart {
  pay_url: string
  order_id: string
}

export const appPlatform = () => ({ plat_tag: Env.platformTag, platform: '1' })

export const installation = () => ({ ...appPlatform(), channel_id: channelId() })
