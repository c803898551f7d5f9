import type { TripSummary } from '@/service/api/flight'
import { Legs } from '@/service/model/kinds'
import { addDays, parseTime } from '@/util/time'
import type { FlightSearchArgs, Party } from '../arguments'

/** Where and when the list of new flights begins to look. */
export function rebookingSearch(search: TripSummary, legs: Legs, now: Date): Omit<FlightSearchArgs, keyof Party> {
  const city = (city_iata = '', city = '', country_code = '') => ({ city_iata, city, country_code })
  const origin = city(search.fromCity, search.fromCityName, search.fromCountry)
  const destination = city(search.toCity, search.toCityName, search.toCountry)
  const tomorrow = addDays(now, 1)
  if (legs === Legs.back) {
    const afterLeaving = addDays(parseTime(search.fromDate) ?? now, 1)
    const startDate = new Date(Math.max(afterLeaving.getTime(), tomorrow.getTime()))
    return { formCity: destination, toCity: origin, startDate }
  }
  const endDate = legs === Legs.both ? addDays(now, 3) : undefined
  return { formCity: origin, toCity: destination, startDate: tomorrow, endDate }
}
