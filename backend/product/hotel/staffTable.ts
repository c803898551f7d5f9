import { refuse } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { roomTitle } from './offer.ts'
import { type Hotel, hotels } from './seed/hotels.ts'
import type { Plan, Room } from './seed/rooms.ts'
import { changeTerms, termsOf, USUAL_TERMS } from './stock.ts'

/** There are too many plans for one table: it has those of the hotel that was looked at last, and all changed ones. */
let lastSeen = hotels[0]

export function noteVisit(hotel: Hotel): void {
  lastSeen = hotel
}

function isChanged(plan: Plan): boolean {
  const { isSoldOut, raise } = termsOf(plan)
  return isSoldOut || raise > 0
}

function raiseBy(plan: Plan, typed: string): void {
  const yuan = Number(typed)
  if (!Number.isSafeInteger(yuan) || yuan < 1) refuse('加价应为正整数')
  changeTerms(plan, { raise: termsOf(plan).raise + yuan })
}

function rowOf(hotel: Hotel, room: Room, plan: Plan) {
  const { isSoldOut, raise } = termsOf(plan)
  return {
    id: plan.id,
    cells: [hotel.name_cn, roomTitle(room, plan), `￥${plan.price + raise}`, isSoldOut ? '已售罄' : `${plan.rooms} 间`],
    actions: {
      涨价: { asks: ['每晚加价'], run: (typed = '') => raiseBy(plan, typed) },
      ...(!isSoldOut && { 售罄: () => changeTerms(plan, { isSoldOut: true }) }),
      ...(isChanged(plan) && { 恢复: () => changeTerms(plan, USUAL_TERMS) }),
    },
  }
}

export const staffTable: StaffTable = {
  title: '酒店房价',
  columns: ['酒店（最近被浏览的和调整过的）', '房型', '平日价', '每晚房量'],
  rows: () =>
    hotels.flatMap((hotel) =>
      hotel.rooms.flatMap((room) =>
        room.plans.filter((plan) => hotel === lastSeen || isChanged(plan)).map((plan) => rowOf(hotel, room, plan)),
      ),
    ),
}
