import { isChild } from '@/booking/documents'
import type { ReservedDays } from '@/service/api/reservation'
import { type PlannedReservation, roomText, whoAndWhen } from '../reservation'

/** The reservation as the back end expects it, both to calculate its price and to order it. */
export const reservedDays = (reservation: PlannedReservation): ReservedDays => ({
  ...whoAndWhen(reservation),
  hotel: reservation.hotelDays.map(({ date, hotel_id, room_id, need }) => [date, hotel_id, room_id, need].join()),
  car: reservation.carDays.map(({ date, car_id }) => [date, car_id].join()),
})

export function summaryOf({
  date,
  travellers,
  hasPet,
  hasDisabledRelative,
  remark,
  hotelDays,
  carDays,
}: PlannedReservation) {
  const lines = {
    date: [date],
    traveller: [
      ...travellers.map((traveller) => `${traveller.name ?? ''}(${isChild(traveller) ? '儿童' : '成人'}),`),
      `备注:${hasPet ? '带宠物' : '不带宠物'},${hasDisabledRelative ? '有残疾家属' : '无残疾家属'}`,
      `留言:${remark}`,
    ],
    hotel: hotelDays.map((day) => `${day.hotel_info?.name ?? ''}:${roomText(day)}`),
    car: carDays.map(({ car_info: car }) => [`${car?.name ?? ''}${car?.model ?? ''}`, car?.license, car?.tags].join()),
  }
  return (row: keyof typeof lines) => lines[row].join('\n') || '-'
}
