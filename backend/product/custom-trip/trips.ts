import type { CustomTripRequest } from '../../../src/service/api/custom-trip.ts'
import { CustomTripStatus, CustomTripType, ProductType } from '../../../src/service/model/kinds.ts'
import { type OrderStage, stageOf } from '../../../src/service/model/orderStage.ts'
import { subtractAmount } from '../../../src/util/money.ts'
import { ofAccount } from '../../base/belongings.ts'
import { findRegion } from '../../base/regions.ts'
import { jitter } from '../../base/seededRandom.ts'
import { refuseChanged } from '../../base/shown.ts'
import { DAY, dayIn, HOUR, moment, now } from '../../base/time.ts'
import { says } from '../../order/orderedFacts.ts'
import { seededNumber } from '../../order/seed.ts'
import { sell } from '../../order/sell.ts'
import type { Order } from '../../order/store.ts'
import { destinations, remarks, seededRequests, services } from './seed/customTrips.ts'

export interface CustomTrip {
  readonly id: number
  readonly user_id: number
  /** Also the number of its payment, which exists once the plan is accepted. */
  readonly order_number: string
  readonly request: CustomTripRequest
  /** Read it with `statusOf`: that also knows whether a trip under way (0) has ended, and whether a refund was asked for. */
  readonly status: number
  readonly price: number
  readonly discount: number
  readonly created_at: string
  readonly planned_at?: string
  readonly accepted_at?: string
  /** Ordered at the counter or by telephone, and refunded only there. */
  readonly wasMadeOffline?: boolean
  readonly deleted?: boolean
}

const { paid, paidOffline, refundAsked, refundWithdrawn, completed, toTravel, timedOut, cancelled } = CustomTripStatus
const REFUNDABLE: number[] = [paid, paidOffline, refundWithdrawn, toTravel]

const seeded = () =>
  seededRequests.map(
    ([status, type, city, places, startsIn, days, adult_num, child_num, price, discount], place): CustomTrip => {
      const daysAgo = price ? Math.max(2 + place, 30 - startsIn) : Math.max(0, 20 - startsIn)
      const isTeam = type === CustomTripType.team
      const hoursBefore = (hours: number) =>
        moment(-daysAgo * DAY - hours * HOUR - jitter(place * 10 + hours, 'trip', HOUR))
      return {
        id: place + 1,
        user_id: 1,
        order_number: seededNumber(ProductType.customTrip, place),
        status,
        price,
        discount,
        request: {
          type,
          adult_num,
          child_num,
          provinces_id: findRegion(city)?.pid ?? 0,
          areas_id: city,
          area_ids: destinations.filter(({ name }) => places.some((one) => one === name)).map(({ id }) => id),
          play_start_date: dayIn(startsIn),
          play_end_date: dayIn(startsIn + days - 1),
          budget: String(Math.ceil((price || 16_000) / 5000) * 5000),
          tags: services.slice(0, 3 + (place % 3)).map(({ id }) => id),
          contact_person: '林小满',
          mobile: '13800138000',
          wx: place % 2 ? '' : 'xiaoman_0521',
          company_name: isTeam ? '广州晴屿设计有限公司' : '',
          company_email: isTeam ? 'hr@qingyu.example.com' : '',
          remark: remarks[places[0]] ?? '',
        },
        created_at: hoursBefore(9),
        planned_at: price ? hoursBefore(6) : undefined,
        accepted_at: price && status !== CustomTripStatus.planned ? hoursBefore(5) : undefined,
        wasMadeOffline: status === paidOffline && isTeam,
      }
    },
  )

export const customTrips = ofAccount<CustomTrip>('customTrips', seeded)

export const dueOf = ({ price, discount }: CustomTrip) => subtractAmount(price, discount)

export const placesOf = ({ request }: CustomTrip) =>
  request.area_ids.flatMap((id) => destinations.find((one) => one.id === id)?.name ?? [])

export const linesOf = (trip: CustomTrip) => [
  ...says('目的地', placesOf(trip).join('、')),
  ...says('服务', trip.request.tags.flatMap((id) => services.find((one) => one.id === id)?.name ?? []).join('、')),
]

export const titleOf = (trip: CustomTrip) => `${placesOf(trip).join('、')}定制游`

/** Nobody buys a trip that should have begun already. */
export function mustLieAhead({ request }: CustomTrip): void {
  if (request.play_start_date < dayIn(0)) refuseChanged('游玩日期已过，请取消订单后重新定制')
}

const moveTrip = ({ product_id }: Order, status: number) => void customTrips.change({ id: product_id }, { status })

export const payments = sell<null>(ProductType.customTrip, {
  ownTable: 'steps and refunds',
  describe: ({ title }) => ({ title, product_info: null }),

  mustBePayable({ product_id }) {
    const trip = customTrips.find(product_id)
    if (trip) mustLieAhead(trip)
  },

  paid: (order) => moveTrip(order, paid),
  released: (order, why) => moveTrip(order, { cancelled, expired: timedOut, refunded: CustomTripStatus.refunded }[why]),
  refundWithdrawn: (order) => moveTrip(order, refundWithdrawn),

  charge({ product_id, amount }) {
    const trip = customTrips.find(product_id)
    return trip && REFUNDABLE.includes(trip.status) && !trip.wasMadeOffline ? 0 : amount
  },
})

const STAGES: Record<number, OrderStage> = {
  3: 'unpaid',
  6: 'refunding',
  8: 'refunded',
  9: 'refunded',
  10: 'cancelled',
  13: 'completed',
}

payments.seed(() =>
  seeded()
    .filter(({ accepted_at }) => accepted_at)
    .map((trip) => ({
      stage: STAGES[trip.status] ?? 'toTravel',
      daysAgo: Math.floor((now() - new Date(trip.created_at).getTime()) / DAY) - 1,
      product_id: trip.id,
      title: titleOf(trip),
      total: dueOf(trip),
      details: null,
      out_time: null,
    })),
)

export const paymentOf = ({ order_number }: CustomTrip): Order | undefined =>
  payments.list({ order_id: order_number })[0]

export function statusOf(trip: CustomTrip): number {
  const payment = paymentOf(trip)
  if (payment && stageOf(payment) === 'refunding') return refundAsked
  return !trip.status && trip.request.play_end_date < dayIn(0) ? completed : trip.status
}
