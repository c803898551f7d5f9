import { stageOf } from '../../../src/service/model/orderStage.ts'
import { addAmounts, hasPrice, subtractAmount } from '../../../src/util/money.ts'
import { refuse } from '../../base/endpoint.ts'
import { collection, dailyCollection } from '../../base/store.ts'
import { orders } from '../../order/store.ts'
import { seededActivities } from './seed/activities.ts'
import { seededCombos } from './seed/combos.ts'
import type { Activity, Combo } from './seed/plan.ts'
import { type Day, everydayPrices, type Line, wareOf } from './wares.ts'

/** Group buys and flash sales. */
export const activities = dailyCollection<Activity>('activities', () =>
  seededActivities().map(({ groups, order_id, ...activity }) => activity),
)

export const combos = dailyCollection<Combo>('combos', seededCombos)

export const findActivity = (id: number) => activities.find(id) ?? refuse('该活动已下线')

export const findCombo = (id: number) => combos.find(id) ?? refuse('该活动已下线')

/** Which orders an activity has sold. */
export const sales = collection<{ id: number; activity_id: number; order_id: string }>('activitySales', () =>
  seededActivities().flatMap(({ id, order_id }) => (order_id ? { id, activity_id: id, order_id } : [])),
)

/** Those who hold an order of it. One that is cancelled, has expired or was refunded holds nothing. */
export const buyersOf = ({ id }: Activity): number[] =>
  sales
    .list({ activity_id: id })
    .flatMap(({ order_id }) => orders.first({ order_id }) ?? [])
    .filter((order) => !['cancelled', 'refunded'].includes(stageOf(order)))
    .map(({ user_id }) => user_id)

export const stockLeft = (activity: Activity) => Math.max(0, activity.stock - buyersOf(activity).length)

/** A promotion lowers the lowest price to its own, and what other days cost beyond it by the same share, in whole yuan. */
export function activityPrices(activity: Activity, line: Line): Day[] {
  const usual = wareOf(activity).price
  const lowered = (price: Day['price'], markup = 0) => {
    if (!hasPrice(price)) return price
    const beyond = Math.round(((addAmounts(price, markup) - usual) * activity.price) / usual)
    return subtractAmount(activity.price + beyond, markup)
  }
  return everydayPrices(line).map((day) => ({
    ...day,
    price: lowered(day.price, day.markup),
    children_price: lowered(day.children_price, day.markup),
  }))
}
