import type { OrderedProduct } from '../src/service/api/order.ts'
import { ProductType } from '../src/service/kinds.ts'
import { formatFixed } from '../src/util/money.ts'
import { sell } from './order/sell.ts'
import type { Order } from './order/store.ts'
import { seededFerryOrders, seededTransferOrders } from './seed/order/rides.ts'

/** A ferry or a car, as it was ordered. */
export interface Ride {
  readonly picture: string
  readonly date: string
  /** Yuan for one place. */
  readonly price: number
  readonly members: readonly { name: string }[]
  readonly username: string
  readonly phone: string
}

function describe({ title, details }: Order<Ride>): OrderedProduct {
  const { picture, date, members, username, phone } = details
  const price = formatFixed(details.price)
  return {
    title,
    thumbnails: { w82_h82: { url: picture } },
    disAmount: price,
    product_info: { date, username, phone, members: [...members], base: { price } },
  }
}

sell<Ride>(ProductType.transfer, { describe, voucher: 'voucher-ride' }).seed(seededTransferOrders)
sell<Ride>(ProductType.ferry, { describe, voucher: 'voucher-ride' }).seed(seededFerryOrders)
