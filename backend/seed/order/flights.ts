import type { FlightSegment } from '../../../src/service/api/flight.ts'
import type { OrderStage } from '../../../src/service/orderStage.ts'
import { minutesBetween } from '../../../src/util/flightTime.ts'
import type { Tickets } from '../../flight/order.ts'
import { dayIn, type OrderSeed } from '../../order/seed.ts'

type Seed = OrderSeed<Tickets>
type Leg = readonly [
  airline: string,
  number: string,
  from: string,
  leaves: string,
  to: string,
  lands: string,
  stop?: string,
]

interface Route {
  readonly cities: readonly [from: string, to: string]
  readonly price: number
  readonly out: readonly Leg[]
  readonly back?: readonly Leg[]
}

const PUDONG = '上海浦东国际机场'
const PHUKET = '普吉国际机场'
const KUNMING = '昆明长水国际机场'

const routes = {
  phuket: {
    cities: ['上海', '普吉'],
    price: 3268,
    out: [['海岛航空', 'HO1321', PUDONG, '1830', PHUKET, '2310']],
    back: [['海岛航空', 'HO1322', PHUKET, '0040', PUDONG, '0655']],
  },
  chiangMai: {
    cities: ['杭州', '清迈'],
    price: 1426,
    out: [
      ['云帆航空', 'MU5846', '杭州萧山国际机场', '0725', KUNMING, '1040'],
      ['金穗航空', 'ZH9073', KUNMING, '1250', '清迈国际机场', '1330'],
    ],
  },
  sanya: {
    cities: ['成都', '三亚'],
    price: 860,
    out: [['青屿航空', '3U8751', '成都天府国际机场', '0910', '三亚凤凰国际机场', '1305', '南宁']],
  },
  osaka: {
    cities: ['上海', '大阪'],
    price: 2540,
    out: [['朝霞航空', 'CA921', PUDONG, '0905', '关西国际机场', '1220']],
    back: [['朝霞航空', 'CA922', '关西国际机场', '1330', PUDONG, '1505']],
  },
  bali: {
    cities: ['广州', '巴厘岛'],
    price: 1975,
    out: [['金穗航空', 'ZH625', '广州白云国际机场', '0815', '登巴萨国际机场', '1335']],
  },
} satisfies Record<string, Route>

const CONTACT = { username: '林小满', phone: '13800138000', email: 'xiaoman@example.com' }
const STOP_MINUTES = 50

function segmentsOf(legs: readonly Leg[], inDays: number): FlightSegment[] {
  const day = dayIn(inDays).replaceAll('-', '')
  return legs.map(([aviationName, flightNumber, fromAirport, leaves, reachAirport, lands, stop]) => ({
    aviationName,
    flightNumber,
    fromAirport,
    reachAirport,
    depTime: day + leaves,
    arrTime: day + lands,
    stopCity: stop ? [stop] : [],
    stopCities: stop ?? '',
    duration: minutesBetween(day + leaves, day + lands) - (stop ? STOP_MINUTES : 0),
  }))
}

function order(route: Route, status: number, stage: OrderStage, daysAgo: number, more: Partial<Seed> = {}): Seed {
  const [fromCityName, toCityName] = route.cities
  const leavesIn = stage === 'completed' ? 20 - daysAgo : 19 + (status % 4) * daysAgo
  const routing = {
    fromSegments: segmentsOf(route.out, leavesIn),
    retSegments: segmentsOf(route.back ?? [], leavesIn + 6),
  }
  return {
    stage,
    daysAgo,
    product_id: 0,
    title: `${fromCityName}-${toCityName}`,
    total: route.price,
    details: { search: { fromCityName, toCityName }, routing, status, passengers: [], ...CONTACT },
    ...more,
  }
}

/** Failed, being given back, or being rebooked. */
const SIDE_ROADS = [5, 6, 7, 8, 9, 11, 12, 13, 14, 15, 16, 17, 18, 19]

export function seededFlightOrders(): Seed[] {
  const { phuket, chiangMai, sanya, osaka, bali } = routes
  const all: Route[] = Object.values(routes)
  return [
    order(phuket, 4, 'toTravel', 1),
    order(sanya, 1, 'unpaid', 0),
    order(chiangMai, 3, 'toConfirm', 4),
    order(osaka, 13, 'unpaid', 6, { total: 320, out_time: null }),
    order(bali, 1, 'cancelled', 15),
    order(chiangMai, 10, 'refunded', 32),
    order(osaka, 20, 'completed', 55),
    ...SIDE_ROADS.map((status, place) => order(all[place % all.length] ?? phuket, status, 'underWay', 36 + place * 11)),
  ]
}
