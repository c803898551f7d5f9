import { findPlace } from '@/app/place/findPlace'
import type { HotelInfoModel } from '@/service/api/hotel'
import { HotelRegion } from '@/service/model/kinds'
import { within } from '@/util/async/wait'
import type { Position } from '@/util/place/gps'

export const CHINA = '中国'

/** A browser opens a new tab, such as a map, only shortly after the tap. */
const TIMEOUT_MS = 3000

/** By position. The hotel's page asks ahead: Safari opens no tab any more once a tap has led to a request. */
const countries = new Map<string, string>()

export const positionOf = ({ latitude, longitude }: HotelInfoModel): Position => [
  Number(latitude) || 0,
  Number(longitude) || 0,
]

/** Empty where the map service knows none; nothing when it can't be asked. */
export async function countryOf(hotel: HotelInfoModel): Promise<string | undefined> {
  const position = positionOf(hotel)
  const key = position.join()
  if (!countries.has(key)) {
    const asked = findPlace(position).then((place) => countries.set(key, place?.country ?? ''))
    await within(TIMEOUT_MS, asked).catch(() => {})
  }
  return countries.get(key)
}

/** Nothing where the map service doesn't tell. */
export async function regionOf(hotel: HotelInfoModel): Promise<HotelRegion | undefined> {
  const country = await countryOf(hotel)
  if (!country) return undefined
  return country === CHINA ? HotelRegion.domestic : HotelRegion.international
}
