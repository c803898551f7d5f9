import type { FlightSegment } from '../../../src/service/api/flight.ts'
import { compactDay } from '../../../src/util/flight/flightTime.ts'
import type { Whole } from '../../base/endpoint.ts'
import { nth, seededRandom } from '../../base/seededRandom.ts'
import { MINUTE } from '../../base/time.ts'
import { seatsTaken } from './seats.ts'
import { type City, cities } from './seed/cities.ts'
import { aircraft, airlines, type Carrier, type Connection, connections } from './seed/timetable.ts'

/** One direction of a journey: the flights that take somebody from one city to the other. */
export interface Way {
  /** The same in every search for flights on that day. */
  readonly key: string
  readonly connection: Connection
  /** With all seats that are left, also if an offer shows fewer. */
  readonly segments: Whole<FlightSegment>[]
  /** An adult's yuan. */
  readonly price: number
  readonly tax: number
}

const USUAL_SEATS = 60
const SHORTEST_HOP = 200
/** What a flight costs on each weekday, relative to the usual price. The first is for Sundays. */
const WEEKDAY_SHARES = [1.12, 1, 0.9, 0.92, 0.98, 1.18, 1.06]

const EARTH_RADIUS = 6371
const DEGREE = Math.PI / 180

/** Along the great circle: a flat map would send flights to America the long way round. */
function kilometres({ position: [lat, lng] }: City, { position: [toLat, toLng] }: City): number {
  const [one, other] = [lat * DEGREE, toLat * DEGREE]
  const nearness = Math.sin(one) * Math.sin(other) + Math.cos(one) * Math.cos(other) * Math.cos((toLng - lng) * DEGREE)
  return EARTH_RADIUS * Math.acos(Math.min(nearness, 1))
}

const inFives = (minutes: number) => Math.round(minutes / 5) * 5
const flyingMinutes = (from: City, to: City) => inFives(40 + kilometres(from, to) / 13.5)

/** The cities with the shortest detour, except the first `skip`, in the order in which they are reached. */
function hubsBetween(from: City, to: City, count: number, skip: number): City[] {
  const hubs: City[] = []
  const detour = (city: City) => kilometres(from, city) + kilometres(city, to)
  for (const city of cities.toSorted((one, other) => detour(one) - detour(other))) {
    if (hubs.length === count + skip) break
    if ([from, to, ...hubs].every((other) => kilometres(city, other) > SHORTEST_HOP)) hubs.push(city)
  }
  return hubs.slice(skip).sort((one, other) => kilometres(from, one) - kilometres(from, other))
}

/** The local time in a city, such as 202605011230. `minutes` count from 1970 in Greenwich. */
const clockIn = ({ zone }: City, minutes: number) =>
  new Date((minutes + zone * 60) * MINUTE).toISOString().replace(/\D/g, '').slice(0, 12)

function segmentsOf(from: City, to: City, day: Date, connection: Connection, seed: number): Whole<FlightSegment>[] {
  const { hour, carriers, landsOnTheWay, slowerBy = 0, seats = USUAL_SEATS } = connection
  const hubs = carriers.length > 1 ? hubsBetween(from, to, carriers.length - 1, seed % 2) : []
  const towns = [from, ...hubs, to]
  const stops = landsOnTheWay ? hubsBetween(from, to, 1, 2) : []
  const midnight = Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) / MINUTE - from.zone * 60
  let leaves = midnight + hour * 60 + seededRandom(seed, 'minute', 12) * 5

  return carriers.map((carrier: Carrier, place) => {
    const [start, end] = [nth(towns, place), nth(towns, place + 1)]
    const [depAirport, fromAirport] = nth(start.airports, seed)
    const [arrAirport, reachAirport] = nth(end.airports, seed)
    const duration = flyingMinutes(start, end) + seededRandom(seed, `wind${place}`, 4) * 5 + slowerBy
    const times = { depTime: clockIn(start, leaves), arrTime: clockIn(end, leaves + duration), duration }
    leaves += duration + 75 + seededRandom(seed, `wait${place}`, 18) * 5
    const segment: Omit<Whole<FlightSegment>, 'seatsRemain'> = {
      ...times,
      carrier,
      aviationName: airlines[carrier],
      flightNumber: `${carrier}${1000 + seededRandom(seed, `number${place}`, 8900)}`,
      airModelCode: nth(aircraft, seed + place),
      cabinGrade: 'Y',
      depAirport,
      fromAirport,
      arrAirport,
      reachAirport,
      stops: stops.length,
      stopCity: stops.map(({ name }) => name),
      stopCities: stops.map(({ iata }) => iata).join('/'),
    }
    return { ...segment, seatsRemain: seats - seatsTaken(segment) }
  })
}

/** All connections between two cities on a day, also the full ones. */
export function waysOn(from: City, to: City, day: Date): Way[] {
  const route = from.id * 100 + to.id
  const demand = nth(WEEKDAY_SHARES, day.getDay()) + seededRandom(route, compactDay(day), 16) / 100
  const usual = (240 + kilometres(from, to) * 0.27) * demand
  return connections.map((connection, place) => ({
    key: `${from.iata}${to.iata}${compactDay(day)}-${place}`,
    connection,
    segments: segmentsOf(from, to, day, connection, route * 11 + place),
    price: Math.round(usual * connection.share),
    tax: (from.countryCode === to.countryCode ? 70 : 260) + (connection.carriers.length - 1) * 20,
  }))
}
