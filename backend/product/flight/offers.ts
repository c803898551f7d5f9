import type { FlightOffer, FlightSegment, OfferDetails, TripSummary } from '../../../src/service/api/flight.ts'
import { compactDay, waitBetween } from '../../../src/util/flight/flightTime.ts'
import { daysBetween, parseTime } from '../../../src/util/time.ts'
import { type Call, refuse, type Whole } from '../../base/endpoint.ts'
import { dateIn, HOUR } from '../../base/time.ts'
import { refuseSoldOut } from '../../order/store.ts'
import { findCity } from './cities.ts'
import { ordersHolding } from './seats.ts'
import type { City } from './seed/cities.ts'
import { airlines, fareKinds, QUIET_DAY } from './seed/timetable.ts'
import { type Way, waysOn } from './timetable.ts'

export interface Trip {
  readonly from: City
  readonly to: City
  readonly leaves: Date
  readonly returns?: Date
}

/** The way out, and the way back if there is one. */
export type Journey = readonly [out: Way, back?: Way]

const MARK_LIFE = HOUR
const SHORTEST_STAY = 120
const RETURN_SHARE = 0.92
const CHILD_SHARE = 0.75
/** Airlines never show more free seats. */
const MAX_SEATS_SHOWN = 9

/** From tomorrow on, for a year. */
export function isBookable(day: Date): boolean {
  const ahead = daysBetween(new Date(), day)
  return ahead >= 1 && ahead <= 365
}

export function readTrip(fromCity: string, toCity: string, fromDate: string, retDate = ''): Trip {
  const readDay = (text: string) => {
    const day = parseTime(text)
    return day && isBookable(day) ? day : refuse('只能查询明天起一年内的航班')
  }
  const [leaves, returns] = [readDay(fromDate), retDate ? readDay(retDate) : undefined]
  if (returns && returns < leaves) refuse('返程日期不能早于出发日期')
  return { from: findCity(fromCity), to: findCity(toCity), leaves, returns }
}

export const summarise = ({ from, to, leaves, returns }: Trip): Whole<TripSummary> => ({
  fromCityName: from.name,
  toCityName: to.name,
  fromCity: from.iata,
  toCity: to.iata,
  fromCountry: from.countryCode,
  toCountry: to.countryCode,
  fromDate: compactDay(leaves),
  retDate: returns ? compactDay(returns) : '',
  tripType: returns ? '2' : '1',
})

/** The app sends this back to open or order an offer. It holds the search and its expiry, so nothing is stored. */
export function markOf(trip: Trip): string {
  const { fromCity, toCity, fromDate, retDate } = summarise(trip)
  return [Date.now() + MARK_LIFE, fromCity, toCity, fromDate, retDate].join('.')
}

function readMark(mark: string): Trip {
  const [until, fromCity = '', toCity = '', fromDate = '', retDate] = mark.split('.')
  return Number(until) > Date.now()
    ? readTrip(fromCity, toCity, fromDate, retDate)
    : refuse('报价已过期，请重新查询航班')
}

const flightsOn = (from: City, to: City, day: Date): Way[] =>
  from === to || daysBetween(dateIn(0), day) === QUIET_DAY ? [] : waysOn(from, to, day)

export function journeysOf({ from, to, leaves, returns }: Trip): Journey[] {
  const outs = flightsOn(from, to, leaves)
  if (!returns) return outs.map((out) => [out])
  const backs = flightsOn(to, from, returns)
  const connects = (out: Way, back: Way) =>
    waitBetween(out.segments.at(-1) ?? {}, back.segments[0] ?? {}) >= SHORTEST_STAY
  return outs.flatMap((out) => backs.filter((back) => connects(out, back)).map((back): Journey => [out, back]))
}

const waysOf = (journey: Journey) => journey.filter((way) => way !== undefined)

const keyOf = (journey: Journey) =>
  waysOf(journey)
    .map(({ key }) => key)
    .join('_')

export const seatsOn = (journey: Journey): number =>
  Math.min(...waysOf(journey).flatMap(({ segments }) => segments.map(({ seatsRemain = 0 }) => seatsRemain)))

const asShown = ({ segments }: Way): Whole<FlightSegment>[] =>
  segments.map((segment) => ({ ...segment, seatsRemain: Math.min(segment.seatsRemain, MAX_SEATS_SHOWN) }))

/** The way out decides the airline, the rules and how the tax is shown. */
export function offerOf(journey: Journey): Whole<FlightOffer> {
  const [out, back] = journey
  const { connection } = out
  const ways = waysOf(journey)
  const { policyCategory, pieces, kilos, ...rule } = fareKinds[connection.fare]
  const price = ways.reduce((sum, way) => sum + way.price, 0) * (back ? RETURN_SHARE : 1)
  const adultTax = ways.reduce((sum, way) => sum + way.tax, 0)
  const childTax = adultTax / 2
  const taxType = connection.includesTax ? 1 : 0
  const [carrier] = connection.carriers
  const allowance = {
    adultQuantity: `${pieces}P`,
    adultWeight: `${kilos}KG`,
    childQuantity: '1P',
    childWeight: `${kilos}KG`,
  }
  return {
    data: keyOf(journey),
    fromSegments: asShown(out),
    retSegments: back ? asShown(back) : [],
    adultPrice: Math.round(price) + taxType * adultTax,
    adultTax,
    adultTaxType: taxType,
    childPrice: Math.round(price * CHILD_SHARE) + taxType * childTax,
    childTax,
    childTaxType: taxType,
    validatingCarrier: carrier,
    validatingCarrierName: airlines[carrier],
    applyType: connection.isStale ? 1 : 0,
    policyCategory,
    rule: {
      ...rule,
      baggage: ways.flatMap((way) => way.segments).map((_, place) => ({ segmentNo: place + 1, ...allowance })),
    },
  }
}

function findJourney(mark: string, data_str: string) {
  const trip = readMark(mark)
  const journey = journeysOf(trip).find((one) => keyOf(one) === data_str) ?? refuse('航班不存在，请重新查询')
  return { journey, details: { routing: offerOf(journey), search: summarise(trip) } }
}

export const findOffer = (mark: string, data_str: string): Whole<OfferDetails> => findJourney(mark, data_str).details

/** Finds an offer that somebody is about to order, and refuses if the airline lacks the seats or has changed the price. */
export function verifiedOffer({ account, text }: Call, seats: number): Whole<OfferDetails> {
  const { journey, details } = findJourney(text('mark'), text('data_str'))
  if (waysOf(journey).some(({ connection }) => connection.isStale)) refuse('该舱位价格已变动')
  if (seats <= seatsOn(journey)) return details
  const segments = waysOf(journey).flatMap((way) => way.segments)
  return refuseSoldOut('余票不足', ordersHolding(segments, account))
}
