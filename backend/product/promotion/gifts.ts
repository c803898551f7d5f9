import { ProductType, TransferWay } from '../../../src/service/model/kinds.ts'
import { type Call, refuse } from '../../base/endpoint.ts'
import { picture } from '../../base/picture.ts'
import { refuseChanged } from '../../base/shown.ts'
import type { Order } from '../../order/store.ts'
import { orderedTravellers } from '../../personal/traveller/index.ts'
import type * as catalogue from '../ride/catalogue.ts'
import { journeyOf, rideOrders } from '../ride/order.ts'
import type { Journey } from '../ride/orderedRide.ts'
import { orderedTour, tourOrders } from '../tour/order.ts'
import { combos } from './offers.ts'
import type { Combo, WareKey } from './seed/plan.ts'
import { type Day, everydayPrices, findDay, type Line, wareOf } from './wares.ts'

type Sent = Call['parameters']

/** A free ride to the airport is for the flight home, so the first days aren't offered for it. */
const SHORTEST_STAY = 3

/** Gifts whose product is offline are left out. */
export const giftsOf = (combo: Combo): (WareKey & { id: number; name: string; image: string })[] =>
  combo.gifts.flatMap((key, place) => {
    const { name, cover, isOnSale } = wareOf(key)
    return isOnSale ? { ...key, id: combo.id * 10 + place + 1, name, image: picture(cover) } : []
  })

export const findGift = (id: number) =>
  combos
    .list()
    .flatMap(giftsOf)
    .find((gift) => gift.id === id) ?? refuse('该赠品已下架')

/** Only the cheapest line is given away. */
export const giftLines = (gift: WareKey): Line[] => wareOf(gift).lines.filter(({ extra }) => !extra)

export function giftDays(line: Line): Day[] {
  const isWayHome = 'ride' in line && line.fixedEnd?.type === TransferWay.dropOff
  return everydayPrices(line).slice(isWayHome ? SHORTEST_STAY : 0)
}

/**
 * A transfer that is given with a tour begins or ends at an airport or a pier (`fixedEnd`). The tour's form sends the
 * traveller's address, which is the other end, under the name of the fixed end, together with the flight.
 */
function journeyBesideTour(line: catalogue.Line, { start_address, end_address }: Sent): Journey | undefined {
  const typed = line.fixedEnd?.type === TransferWay.pickUp ? start_address : end_address
  return journeyOf(line, { start_address: typed, end_address: typed })
}

/** Every gift becomes its own order for the same people, which follows the state of the main one. */
export function orderGifts(call: Call, combo: Combo, main: Order): void {
  const { account, text, parameters } = call
  const chosen = [parameters.giveaway ?? []].flat().map((one): Sent => Object(one))
  const gifts = giftsOf(combo)
  if (chosen.length > gifts.length) refuseChanged('赠品有变化，请核对后重新提交')
  const travellers = orderedTravellers(call, 'members')
  const readJourney = combo.type === ProductType.tour ? journeyBesideTour : journeyOf
  const { id: pid, created_at, out_time } = main

  for (const gift of gifts) {
    const sent =
      chosen.find((one) => one.combo_offer_package_id === gift.id) ?? refuseChanged('请选择赠品类型和出发日期')
    const { line, day } = findDay(giftLines(gift), giftDays, Number(sent.price_id))
    const draft = { product_id: gift.package_id, title: gift.name, total: 0, pid, created_at, out_time }
    if ('tour' in line) {
      const members = travellers.map(({ id, name }) => ({ id, name, price: 0 }))
      tourOrders.open(account, { ...draft, details: orderedTour(line, day.date, members) })
    } else {
      const details = {
        picture: gift.image,
        line_title: line.title,
        date: day.date,
        price: 0,
        members: travellers.map(({ name }) => ({ name })),
        username: text('username'),
        phone: text('phone'),
        journey: readJourney(line, sent),
      }
      rideOrders[line.ride.type].open(account, { ...draft, details })
    }
  }
}
