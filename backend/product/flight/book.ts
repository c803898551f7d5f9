import type * as api from '../../../src/service/MainService.ts'
import { Ticketing } from '../../../src/service/model/ticketing.ts'
import { partyOf, totalFare } from '../../../src/util/flight/flightFare.ts'
import { isDomestic } from '../../../src/util/flight/flightRegion.ts'
import { StringUtil } from '../../../src/util/text.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import { moment } from '../../base/time.ts'
import { orderedTravellers } from '../../personal/traveller/index.ts'
import type { KeptTraveller } from '../../personal/traveller/seed/travellers.ts'
import { verifiedOffer } from './offers.ts'
import { flightOrders } from './order.ts'
import { passengerFor } from './passengers.ts'
import { holdSeats } from './seats.ts'
import { TIME_TO_PAY } from './ticketing.ts'

function verify(call: Call) {
  const { text, number } = call
  if (number('adultNumber') < 1) refuse('至少需要一名成人乘机')
  const offer = verifiedOffer(call, number('adultNumber') + number('childNumber', 0))
  return offer.search.tripType === text('tripType') ? offer : refuse('行程类型与航班不符')
}

function book(call: Call): AnswerTo<typeof api.planeBook> {
  const { text, number } = call
  const { routing, search } = verify(call)
  const goesAbroad = !isDomestic(search.fromCountry) || !isDomestic(search.toCountry)
  const passengerOf = (one: KeptTraveller) => passengerFor(one, search)
  const passengers = orderedTravellers(call, 'passengers', (one) => passengerOf(one).cardNum).map(passengerOf)
  const party = partyOf(passengers)
  if (party.adult !== number('adultNumber') || party.child !== number('childNumber', 0)) refuse('乘机人与人数不符')
  const contact = { username: text('name'), phone: call.phone('mobile'), email: text('email', '') }
  if (goesAbroad && !StringUtil.isEmail(contact.email)) refuse('请输入正确的邮箱地址')

  const details = { search, routing, passengers, status: Ticketing.unpaid, ...contact }
  const payment = flightOrders.place(call, {
    product_id: 0,
    title: `${search.fromCityName}-${search.toCityName}`,
    total: totalFare(routing, party),
    out_time: moment(TIME_TO_PAY),
    details,
  })
  holdSeats(payment.order_id, details)
  return payment
}

export const endpoints: Endpoints = {
  'POST /flight/verify/price': (call) => void verify(call),
  'POST /flight/book': book,
}
