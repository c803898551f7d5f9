import type { CityLists, FlightCity } from '../../../src/service/api/flight.ts'
import type * as api from '../../../src/service/MainService.ts'
import { isDomestic } from '../../../src/util/flight/flightRegion.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { type City, cities } from './seed/cities.ts'

export const findCity = (code: string): City => cities.find(({ iata }) => iata === code) ?? refuse('没有这个城市的航班')

const describeCity = ({ id, country, iata, name, countryCode }: City): Whole<FlightCity> => ({
  id,
  country,
  city_iata: iata,
  city: name,
  country_code: countryCode,
})

function groupBy(list: readonly City[], keyOf: (city: City) => string): [string, City[]][] {
  return [...new Set(list.map(keyOf))].map((key) => [key, list.filter((city) => keyOf(city) === key)])
}

const domestic = cities.filter(({ countryCode }) => isDomestic(countryCode))
const abroad = cities.filter((city) => !domestic.includes(city))

const lists: Whole<CityLists> = {
  1: groupBy(domestic, ({ initials }) => initials.charAt(0))
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([letter, group]) => ({ letter, citys: group.map(describeCity) })),
  2: groupBy(abroad, ({ continent }) => continent).map(([continent, group]) => ({
    continent,
    countrys: groupBy(group, ({ country }) => country).map(([country, own]) => ({
      country,
      citys: own.map(describeCity),
    })),
  })),
}

/** "成都市" and "普吉府", as the map services name them, find their cities too. */
function matches({ name, iata, initials, country, airports }: City, word: string): boolean {
  const codes = [iata, initials, ...airports.map(([code]) => code)]
  return word.startsWith(name) || name.includes(word) || country === word || codes.includes(word.toUpperCase())
}

export const endpoints: Endpoints = {
  'GET /flight/getAllCity': ({ number }): AnswerTo<typeof api.getAllCity> => lists[number('area') === 1 ? 1 : 2],

  'POST /flight/searchCity': ({ text }): AnswerTo<typeof api.planeSearchCity> => {
    const word = text('name').trim()
    return cities.filter((city) => word && matches(city, word)).map(describeCity)
  },
}
