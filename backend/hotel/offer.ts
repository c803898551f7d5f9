import { addDays, daysBetween, parseTime } from '../../src/util/time.ts'
import { type Call, refuse } from '../base/endpoint.ts'
import type { Hotel } from '../seed/hotel/hotels.ts'
import type { Plan, Room } from '../seed/hotel/rooms.ts'

/** A plan as it can be had for a stay. */
export interface Offer {
  plan: Plan
  nights: { day: Date; price: number }[]
  /** Of one room for all nights. */
  total: number
  /** The rooms that are free on every night. */
  left: number
}

const LONGEST_STAY = 366
const WEEKEND_NIGHTS = [5, 6]
const WEEKEND_SURCHARGE = 0.15

/** The days on which the nights of the requested stay begin. */
export function nightsAskedFor({ text }: Pick<Call, 'text'>): Date[] {
  const [checkIn, checkOut] = [parseTime(text('in_date')), parseTime(text('out_date'))]
  if (!checkIn || !checkOut) return refuse('入离日期有误')
  const length = daysBetween(checkIn, checkOut)
  if (length < 1 || length > LONGEST_STAY) refuse('入离日期有误')
  return Array.from({ length }, (_, night) => addDays(checkIn, night))
}

function priceOn(day: Date, { price }: Plan): number {
  return price + (WEEKEND_NIGHTS.includes(day.getDay()) ? Math.round((price * WEEKEND_SURCHARGE) / 10) * 10 : 0)
}

const roomsLeftOn = (day: Date, hotel: Hotel, plan: Plan) => (hotel.fullOn.includes(day.getDay()) ? 0 : plan.rooms)

/** Every price and every count of rooms that anybody is told comes from here. */
export function offerOf(hotel: Hotel, plan: Plan, days: readonly Date[]): Offer {
  const nights = days.map((day) => ({ day, price: priceOn(day, plan) }))
  return {
    plan,
    nights,
    total: nights.reduce((sum, { price }) => sum + price, 0),
    left: Math.min(...days.map((day) => roomsLeftOn(day, hotel, plan))),
  }
}

/** Without those that are sold out. */
export const offersOf = (hotel: Hotel, room: Room, days: readonly Date[]): Offer[] =>
  room.plans.map((plan) => offerOf(hotel, plan, days)).filter(({ left }) => left > 0)

/** Cancelling is free until 18:00 of the eve, then costs the first night, and from the day of arrival everything. */
export function cancellationSteps({ plan, nights: [first], total }: Offer): { from: Date; charge: number }[] {
  if (!plan.isCancel || !first) return [{ from: addDays(new Date(), 0), charge: total }]
  const eve = addDays(first.day, -1)
  eve.setHours(18)
  return [
    { from: eve, charge: first.price },
    { from: first.day, charge: total },
  ]
}
