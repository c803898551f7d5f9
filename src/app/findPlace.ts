import type { Position } from '@/util/gps'
import { Application } from './Application'

export interface Place {
  country: string
  province: string
  city: string
  district: string
  street: string
  /** Street and number, or the best that is known. */
  name: string
  address: string
}

interface Answer {
  result?: {
    formatted_address?: string
    addressComponent?: Partial<
      Record<'country' | 'province' | 'city' | 'district' | 'street' | 'street_number', string>
    >
  }
}

/** The page's own origin unless another is set, such as "https://maps.example.com". */
const server = import.meta.env.VITE_BAIDU_MAP_ORIGIN ?? ''

/** Asks the map service what is at a position (WGS-84); nothing when it knows no place there. Fails when it can't be asked. */
export async function findPlace([latitude, longitude]: Position): Promise<Place | undefined> {
  const key = encodeURIComponent(Application.mapKeys.baidumap)
  const query = `ak=${key}&output=json&coordtype=wgs84ll&language=zh-CN&location=${latitude},${longitude}`
  const answer = await fetch(`${server}/reverse_geocoding/v3/?${query}`)
  if (!answer.ok) throw new Error(`The map service answered ${answer.status}`)
  const { result }: Answer = await answer.json()
  if (!result?.addressComponent) return undefined
  const {
    country = '',
    province = '',
    city = '',
    district = '',
    street = '',
    street_number = '',
  } = result.addressComponent
  const address = result.formatted_address ?? ''
  return { country, province, city, district, street, name: street + street_number || address, address }
}
