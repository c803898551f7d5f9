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

/** Asks the map service what is at a position (WGS-84). Fails when it doesn't know. */
export async function findPlace([latitude, longitude]: Position): Promise<Place> {
  const key = encodeURIComponent(Application.mapKeys.baidumap)
  const query = `ak=${key}&output=json&coordtype=wgs84ll&language=zh-CN&location=${latitude},${longitude}`
  const answer = await fetch(`${server}/reverse_geocoding/v3/?${query}`)
  const { result }: Answer = await answer.json()
  if (!result?.addressComponent) throw new Error('The map service knows no place there')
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
