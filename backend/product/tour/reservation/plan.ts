import type { Car, CarDay, DayRange, HotelDay, ReservationPlan } from '../../../../src/service/api/reservation.ts'
import { addAmounts, multiplyAmount } from '../../../../src/util/money.ts'
import type { Whole } from '../../../base/endpoint.ts'
import { picture } from '../../../base/picture.ts'
import type { Tour } from '../seed/tours.ts'
import { vehiclesOf } from './extras.ts'
import { apartment, inn, type Lodging, resort, type Vehicle } from './seed/reservation.ts'

/** With this many nights, the last is near the departure point. */
const LONG_TRIP = 3

export function describeCar({ id, name, model, license, tags, price, picture: photo }: Vehicle): Whole<Car> {
  return {
    id,
    name,
    model,
    license,
    tags: tags.join(),
    thumbnails: [],
    low_price: price,
    covers: { icon: photo ? [picture(photo)] : [] },
  }
}

const hotelDay = (tour: Tour, date: string, lodging: Lodging, need: number): Whole<HotelDay> => ({
  date,
  hotel_id: lodging.id,
  room_id: lodging.room_id,
  need,
  hotel_info: {
    name: tour.place + lodging.name,
    thumbnails: [],
    covers: lodging.picture ? [picture(lodging.picture)] : [],
  },
  room_info: { name: lodging.room, tags: lodging.tags.map((name) => ({ name })) },
})

/** Days in a row with the same room or car make a range. */
function inRanges<Item extends { date: string }>(
  items: Item[],
  kindOf: (item: Item) => number,
): Required<DayRange<Item>>[] {
  const runs: Item[][] = []
  for (const item of items) {
    const run = runs.at(-1)
    if (run?.[0] && kindOf(run[0]) === kindOf(item)) run.push(item)
    else runs.push([item])
  }
  return runs.map((merge) => ({
    start: merge[0]?.date ?? '',
    end: merge.at(-1)?.date ?? '',
    day: merge.length,
    merge,
  }))
}

/**
 * The first night is near the meeting point. The smallest car that takes everybody drives on the first day, and the next
 * larger one on the others.
 */
export function planFor(tour: Tour, dates: readonly string[], people: number, base: number): Whole<ReservationPlan> {
  const need = Math.ceil(people / 2)
  const [first, next = first] = vehiclesOf(tour).filter(({ passengers }) => passengers >= people)
  // The last day has no night.
  const nights = dates.slice(0, -1).map((date, step, { length }) => ({
    date,
    lodging: step === 0 ? inn : length >= LONG_TRIP && step === length - 1 ? apartment : resort,
  }))
  const drives = dates.map((date, step) => ({ date, vehicle: step === 0 ? first : next }))
  const rooms = nights.map(({ date, lodging }) => hotelDay(tour, date, lodging, need))
  const cars = drives.flatMap(({ date, vehicle }): Whole<CarDay>[] =>
    vehicle ? [{ date, car_id: vehicle.id, car_info: describeCar(vehicle) }] : [],
  )
  const prices = [
    ...nights.map(({ lodging }) => multiplyAmount(lodging.price, need)),
    ...drives.map(({ vehicle }) => vehicle?.price),
  ]
  return {
    hotel: inRanges(rooms, ({ hotel_id }) => hotel_id),
    car: inRanges(cars, ({ car_id }) => car_id),
    total_price: { total: addAmounts(base, ...prices) },
  }
}
