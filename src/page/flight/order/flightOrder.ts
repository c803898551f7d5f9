import type { FlightOrderDetail, OrderPassenger } from '@/service/api/product/flight'
import { isAdult } from '@/util/flight/flightFare'
import type { Trip } from '../piece/trip'

export interface Passenger extends Omit<OrderPassenger, 'ageType' | 'age_type'> {
  readonly isAdult: boolean
}

/** Requests name a passenger by the place in this list. The airline's list comes only after a while: until then, ours. */
export function passengersOf({ detail, info }: FlightOrderDetail): Passenger[] {
  const listed = [detail?.orderDetail?.passengers, info?.passengers].find((list) => Array.isArray(list) && list.length)
  return (listed ?? []).map(({ ageType, age_type, ...one }) => ({
    ...one,
    isAdult: isAdult({ age_type: ageType ?? age_type }),
  }))
}

export const documentOf = ({ cardType, cardNum }: Passenger) =>
  `${cardType === 'ID' ? '身份证' : '护照'}: ${cardNum ?? ''}`

export const tripOf = ({ productInfo, search }: FlightOrderDetail): Trip => ({ routing: productInfo?.routing, search })
