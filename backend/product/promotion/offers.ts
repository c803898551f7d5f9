import { stageOf } from '../../../src/service/model/orderStage.ts'
import { addAmounts, hasPrice, subtractAmount } from '../../../src/util/money.ts'
import { refuse } from '../../base/endpoint.ts'
import { collection, dailyCollection } from '../../base/store.ts'
import { orders } from '../../order/store.ts'
import { seededCombos } from './seed/combos.ts'
import { seededDeals } from './seed/deals.ts'
import type { Combo, Deal } from './seed/plan.ts'
import { type Day, everydayPrices, type Line, wareOf } from './wares.ts'

/** Group buys and flash sales. */
export const deals = dailyCollection<Deal>('activities', () =>
  seededDeals().map(({ groups, order_id, ...deal }) => deal),
)

export const combos = dailyCollection<Combo>('combos', seededCombos)

export const findDeal = (id: number) => deals.find(id) ?? refuse('该活动已下线')

export const findCombo = (id: number) => combos.find(id) ?? refuse('该活动已下线')

/** Which orders a deal has sold. */
export const sales = collection<{ id: number; activity_id: number; order_id: string }>('activitySales', () =>
  seededDeals().flatMap(({ id, order_id }) => (order_id ? { id, activity_id: id, order_id } : [])),
)

/** Those who hold an order of it. One that is cancelled, has expired or was refunded holds nothing. */
export const buyersOf = ({ id }: Deal): number[] =>
  sales
    .list({ activity_id: id })
    .flatMap(({ order_id }) => orders.first({ order_id }) ?? [])
    .filter((order) => !['cancelled', 'refunded'].includes(stageOf(order)))
    .map(({ user_id }) => user_id)

export const stockLeft = (deal: Deal) => Math.max(0, deal.stock - buyersOf(deal).length)

/** A promotion lowers the lowest price to its own, and what other days cost beyond it by the same share, in whole yuan. */
export function dealPrices(deal: Deal, line: Line): Day[] {
  const usual = wareOf(deal).price
  const lowered = (price: Day['price'], markup = 0) => {
    if (!hasPrice(price)) return price
    const beyond = Math.round(((addAmounts(price, markup) - usual) * deal.price) / usual)
    return subtractAmount(deal.price + beyond, markup)
  }
  return everydayPrices(line).map((day) => ({
    ...day,
    price: lowered(day.price, day.markup),
    children_price: lowered(day.children_price, day.markup),
  }))
}
