import { HotelRegion } from '../../../../src/service/model/kinds.ts'
import type { OrderStage } from '../../../../src/service/model/orderStage.ts'
import { dayIn } from '../../../base/time.ts'
import type { OrderSeed } from '../../../order/seed.ts'
import { findHotel } from '../catalogue.ts'
import { roomTitle } from '../offer.ts'
import type { OrderedStay } from '../orderedStay.ts'

const NIGHTS = 2

/** `keptNights`: what the hotel keeps of a cancellation from the day of the order on. */
function order(
  id: number,
  stage: OrderStage,
  daysAgo: number,
  arrivesIn: number,
  keptNights = 0,
): OrderSeed<OrderedStay> {
  const { name_cn, rooms, city } = findHotel(id)
  const [room] = rooms
  const plan = room?.plans[0]
  const price = plan?.price ?? 0
  const total = price * NIGHTS
  return {
    stage,
    daysAgo,
    product_id: id,
    title: name_cn,
    total,
    details: {
      in_date: dayIn(arrivesIn),
      out_date: dayIn(arrivesIn + NIGHTS),
      contact_email: 'xiaoman@example.com',
      contact_phone: '13800138000',
      room: room && plan && roomTitle(room, plan),
      rooms: 1,
      guest_list: city.region === HotelRegion.domestic ? ['1,林,小满,1'] : ['1,XIAOMAN,LIN,1', '1,YU,CHEN,1'],
      steps: [
        { from: dayIn(-daysAgo), charge: price * keptNights },
        { from: dayIn(arrivesIn), charge: total },
      ],
    },
  }
}

export const seededHotelOrders = () => [
  order(1, 'toTravel', 2, 22, 1),
  order(2, 'toTravel', 8, 24, NIGHTS),
  order(101, 'refunding', 10, 16),
  order(3, 'toReview', 29, -14),
]
