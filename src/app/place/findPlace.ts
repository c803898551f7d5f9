import type { Position } from '@/util/place/gps'
import { mapKeys } from './mapKeys'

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

interface AmapAnswer {
  /** An address that the service doesn't know comes as an empty list. */
  regeocode?: { formatted_address?: string | [] }
}

// Without these settings the app asks its own origin.
const baiduServer = import.meta.env.VITE_BAIDU_MAP_ORIGIN ?? ''
const amapServer = import.meta.env.VITE_AMAP_ORIGIN ?? ''

async function askMapService<Body>(address: string): Promise<Body> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`The map service answered ${answer.status}`)
  return answer.json()
}

/** Asks the map service what is at a position (WGS-84); nothing when it knows no place there. Fails when it can't be asked. */
export async function findPlace([latitude, longitude]: Position): Promise<Place | undefined> {
  const key = encodeURIComponent(mapKeys.baidumap)
  const query = `ak=${key}&output=json&coordtype=wgs84ll&language=zh-CN&location=${latitude},${longitude}`
  const { result } = await askMapService<Answer>(`${baiduServer}/reverse_geocoding/v3/?${query}`)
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

/** The address and the city of a position, each empty where unknown. In China a second service knows the address better. */
export async function findAddress(position: Position): Promise<Pick<Place, 'address' | 'city'>> {
  const { country, address = '', city = '' } = (await findPlace(position)) ?? {}
  if (country !== '中国') return { address, city }
  const query = `location=${position.toReversed().join()}&key=${encodeURIComponent(mapKeys.amap)}`
  const { regeocode } = await askMapService<AmapAnswer>(`${amapServer}/v3/geocode/regeo?${query}`)
  const better = regeocode?.formatted_address
  return { address: typeof better === 'string' ? better : '', city }
}
