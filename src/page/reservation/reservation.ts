import type { Entry } from '@/navigation/Entry'
import type { Car, CarDay, DayRange, HotelDay, ReservationPlan, ReservedTravellers } from '@/service/api/reservation'
import type { Traveller } from '@/service/api/traveller'

/** What the user has chosen in the first of the reservation's three steps. */
export interface Reservation {
  readonly pid: number
  /**
   * The line of the tour whose days were offered. Only the order names it; all other requests need just the tour.
   */
  readonly lineId: number
  readonly date: string
  readonly travellers: readonly Traveller[]
  readonly hasPet: boolean
  readonly hasDisabledRelative: boolean
  readonly remark: string
  /** The pages of the steps so far. They close once the order is made. */
  readonly steps: readonly Pick<Entry, 'close'>[]
}

/** What the second step hands to the third: also the rooms and cars that the user has kept. */
export interface PlannedReservation extends Reservation {
  readonly hotelDays: readonly HotelDay[]
  readonly carDays: readonly CarDay[]
}

export interface CarRange {
  readonly pid: number
  readonly dayRange: DayRange<CarDay>
}

export const whoAndWhen = ({ pid, date, travellers }: Reservation): ReservedTravellers => ({
  pid,
  date,
  members: travellers.map(({ id }) => id),
})

export const keptDays = ({ hotel, car }: ReservationPlan): Pick<PlannedReservation, 'hotelDays' | 'carDays'> => ({
  hotelDays: hotel?.flatMap(({ merge }) => merge ?? []) ?? [],
  carDays: car?.flatMap(({ merge }) => merge ?? []) ?? [],
})

export const rangeText = ({ start, end, day }: DayRange<unknown>): string =>
  `${start ?? ''}到${end ?? ''}  共${day ?? ''}晚`

export const carTags = ({ tags }: Car): string[] => tags?.split(',').filter(Boolean) ?? []

export const roomTags = ({ room_info }: HotelDay): string[] => room_info?.tags?.flatMap(({ name }) => name || []) ?? []

export const roomText = ({ room_info, need }: HotelDay): string => `${room_info?.name ?? ''}*${need}`
