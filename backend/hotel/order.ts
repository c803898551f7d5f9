/*
 * Sells hotel stays through the shared order code. The cancellation steps are stored with the
 * order, so its charge follows the terms kept there. The same chargeOf answers the question
 * beforehand and serves the order code.
 */
import { ProductType } from '../../src/service/kinds.ts'
import type * as api from '../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import { picture } from '../base/picture.ts'
import { hasPassed } from '../base/time.ts'
import { sell } from '../order/sell.ts'
import type { Order } from '../order/store.ts'
import { seededHotelOrders } from '../seed/order/hotels.ts'
import { findHotel } from './catalogue.ts'

export interface Reservation {
  readonly in_date: string
  readonly out_date: string
  readonly contact_email: string
  readonly contact_phone: string
  /** What cancelling costs from which moment on, the earliest first. Before that it is free. */
  readonly steps: readonly { from: string; charge: number }[]
}

/**
 * Takes the last step that has begun, which relies on their order. With 600 from 18:00 on the eve
 * and 1800 from the day of arrival, 20:00 on the eve costs 600, and noon that day nothing.
 */
const chargeOf = ({ details }: Order<Reservation>) => details.steps.findLast(({ from }) => hasPassed(from))?.charge ?? 0

export const hotelOrders = sell<Reservation>(ProductType.hotel, {
  describe: ({ title, product_id, details: { in_date, out_date, contact_email, contact_phone } }) => ({
    title,
    product_info: {
      img: picture(findHotel(product_id).picture),
      base: { in_date, out_date },
      contact_email,
      contact_phone,
    },
  }),
  charge: chargeOf,
  voucher: 'voucher-hotel',
})

hotelOrders.seed(seededHotelOrders)

export const endpoints: Endpoints = {
  'GET /hotel/cancel': ({ account, text }): AnswerTo<typeof api.hotelCancel> => ({
    Amount: chargeOf(hotelOrders.own(account, text('order_sn'))),
  }),
}
