import { addAmounts, multiplyAmount } from '../../../../src/util/money.ts'
import { type Call, refuse } from '../../../base/endpoint.ts'
import type { Tour } from '../seed/tours.ts'
import type { Extra } from '../tourOrder.ts'
import { apartment, inn, placesWithoutRoads, resort, type Vehicle, vehicles } from './seed/reservation.ts'

export const vehiclesOf = ({ place }: Tour): Vehicle[] => (placesWithoutRoads.includes(place) ? [] : vehicles)

export const sumOf = (extras: readonly Extra[]): number => addAmounts(...extras.map(({ price }) => price))

/** The rooms and cars that a request names for the days of a trip, at our own prices. */
export function readExtras({ list }: Call, tour: Tour, dates: readonly string[]): Record<'rooms' | 'cars', Extra[]> {
  const read = (name: string) =>
    list(name).map((entry) => {
      const [date = '', ...numbers] = entry.split(',')
      return dates.includes(date) ? { date, numbers: numbers.map(Number) } : refuse('所选日期不在行程内')
    })
  return {
    rooms: read('hotel').map(({ date, numbers: [hotel_id, room_id, need = 0] }) => {
      const lodging = [inn, resort, apartment].find((one) => one.id === hotel_id && one.room_id === room_id)
      if (!lodging || !Number.isInteger(need) || need < 1) refuse('该房型不可预订')
      return {
        date,
        name: `${tour.place}${lodging.name} ${lodging.room}*${need}`,
        price: multiplyAmount(lodging.price, need),
      }
    }),
    cars: read('car').map(({ date, numbers: [car_id] }) => {
      const { name, price } = vehiclesOf(tour).find(({ id }) => id === car_id) ?? refuse('该车辆不可预订')
      return { date, name, price }
    }),
  }
}
