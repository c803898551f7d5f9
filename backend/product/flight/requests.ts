import type { TripSummary } from '../../../src/service/api/flight.ts'
import type * as api from '../../../src/service/MainService.ts'
import { Legs } from '../../../src/service/model/kinds.ts'
import { RefundStatus } from '../../../src/service/model/orderStage.ts'
import { Ticketing } from '../../../src/service/model/ticketing.ts'
import { numbersIn } from '../../../src/util/record.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { readAssets } from '../../personal/file/index.ts'
import { verifiedOffer } from './offers.ts'
import { changeTickets, type FlightOrder, flightOrders, standingBefore } from './order.ts'
import { areTheirs, leavesChildAlone, replacedBy, staysInOrder } from './requestRules.ts'
import { reasons } from './ticketing.ts'
import { canRebook, flightsOf, partyOf, type Standing, type TicketRequest, type Tickets } from './tickets.ts'

const LONGEST_CAPTION = 200
const CHILD_ALONE = '儿童须由成人陪同，请一起办理'

const REFUSED: number[] = [Ticketing.refundRefused, Ticketing.rebookingRefused]
/** The states in which no refund or rebooking is being asked for. */
const AT_REST: number[] = [Ticketing.issued, Ticketing.partlyRefunded, Ticketing.rebooked, ...REFUSED]

function issuedOrder({ account, text }: Call): FlightOrder {
  const order = flightOrders.own(account, text('order_id'))
  return AT_REST.includes(order.details.status) && order.refund_status === RefundStatus.none
    ? order
    : refuse('当前订单无法退改')
}

/** What comes back if a new request is withdrawn. After a refused request, that is the state before that one. */
const standingNow = ({ details }: FlightOrder): Standing =>
  REFUSED.includes(details.status) ? standingBefore(details) : details

function askFor(order: FlightOrder, request: Partial<Tickets>): void {
  const { status, refund, rebooking } = standingNow(order)
  const before = { status, refund, rebooking }
  changeTickets(order, { ...before, before, ...request })
}

/** Reads which items of a list a request means: it names them by their places, from 0 on. */
function readPlaces({ list }: Call, name: string, length: number, refusal: string): number[] {
  const places = [...new Set(list(name).map(Number))]
  return places.length && places.every((place) => Number.isInteger(place) && place >= 0 && place < length)
    ? places
    : refuse(refusal)
}

function readRequest(
  call: Call,
  order: FlightOrder,
  offered: readonly string[],
  reason: string,
  about: string,
): TicketRequest {
  if (!offered.includes(reason)) refuse('请选择原因')
  return {
    reason,
    caption: call.text(about, undefined, LONGEST_CAPTION, '说明'),
    phone: call.text('phone'),
    assets: readAssets(call),
    passengers: readPlaces(call, 'passenger', order.details.passengers.length, '请选择乘机人'),
  }
}

const routeOf = ({ fromCity, toCity, tripType }: Pick<TripSummary, 'fromCity' | 'toCity' | 'tripType'>) =>
  `${fromCity} ${toCity} ${tripType}`

/** Reads which way of a trip is rebooked. Refuses if the new flights have another route. */
function readType({ number }: Call, { details }: FlightOrder, wanted: Whole<TripSummary>): Legs {
  const { fromCity, toCity, tripType } = details.search
  const type = numbersIn(Legs).find((one) => one === number('type')) ?? refuse('请选择改签类型')
  if (tripType !== '2' && type !== Legs.out) refuse('单程机票没有返程')
  if (tripType === '2' && type !== Legs.both && !details.ticketNos?.[0]?.includes('/'))
    refuse('往返在同一张机票上，须一起改签')
  const [from, to] = type === Legs.back ? [toCity, fromCity] : [fromCity, toCity]
  const isSame = routeOf(wanted) === routeOf({ fromCity: from, toCity: to, tripType: type === Legs.both ? '2' : '1' })
  return isSame ? type : refuse('新航班与改签的行程不符')
}

function withdraw({ account, text }: Call, open: number[]): void {
  const order = flightOrders.own(account, text('order_number'))
  if (!open.includes(order.details.status)) refuse('没有可以取消的申请')
  changeTickets(order, standingBefore(order.details))
}

export const endpoints: Endpoints = {
  'GET /flight/refund/argument': ({ number }): AnswerTo<typeof api.planeRefundReason> => [
    ...(number('type', 0) ? reasons.rebooking : reasons.refund),
  ],

  'POST /flight/order/refund': (call) => {
    const order = issuedOrder(call)
    const request = readRequest(call, order, reasons.refund, call.text('refund'), 'caption')
    const segments = readPlaces(call, 'segments', flightsOf(order.details).length, '请选择行程')
    const party = partyOf(order.details)
    if (!areTheirs(party, request.passengers, segments)) refuse('所选乘机人没有所选航段的有效机票')
    if (leavesChildAlone(party, request.passengers, segments)) refuse(CHILD_ALONE)
    askFor(order, { status: Ticketing.refundAsked, refund: { ...request, segments } })
  },

  'POST /flight/refund/cancel': (call) => withdraw(call, [Ticketing.refundAsked, Ticketing.refundRefused]),

  'POST /flight/order/rebook': (call) => {
    const order = issuedOrder(call)
    const request = readRequest(call, order, reasons.rebooking, call.text('reason'), 'instructions')
    const offer = verifiedOffer(call, request.passengers.length)
    const type = readType(call, order, offer.search)
    const [flights, party] = [flightsOf(order.details), partyOf(order.details)]
    const chosen = request.passengers.flatMap((who) => party[who] ?? [])
    if (!request.passengers.every((who) => canRebook(order.details, who, type))) refuse('所选的机票已经退票或改签')
    if (!chosen.some(({ isAdult }) => isAdult)) refuse('请至少选择一个成人')
    if (leavesChildAlone(party, request.passengers, replacedBy(type, flights))) refuse(CHILD_ALONE)
    const held = chosen.map((one) => one.flights)
    if (!staysInOrder(type, offer.routing.fromSegments ?? [], flights, held)) refuse('返程须在去程到达之后')
    askFor(order, { status: Ticketing.rebookingAsked, rebooking: { ...request, ...offer, type } })
  },

  'GET /flight/rebook/cancel': (call) => withdraw(call, [Ticketing.rebookingAsked]),
}
