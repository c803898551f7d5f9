import type { Hono } from 'hono'
import { metresBetween } from '../../../src/util/place/gps.ts'
import { type Place, places } from '../../base/places.ts'

const MAX_METRES = 150_000

interface Found extends Place {
  name: string
}

/** The place that is nearest to a position, unless all are far away. */
function placeNear(lat: number, lng: number): Found | undefined {
  const distance = (place: Place) => metresBetween([lat, lng], [place.lat, place.lng])
  const [nearest] = Object.entries(places)
    .map(([name, place]) => ({ name, ...place }))
    .sort((one, other) => distance(one) - distance(other))
  return nearest && distance(nearest) <= MAX_METRES ? nearest : undefined
}

function addressOf({ country, province, city, district, name }: Found): string {
  const parts = new Set([country === '中国' ? '' : country, province, city, district, name])
  // A part that another one begins with is left out, so that none stands twice: "普吉镇" says "普吉" as well.
  return [...parts]
    .filter((part) => part && ![...parts].some((other) => other !== part && other.startsWith(part)))
    .join('')
}

const readPosition = (text = ''): [number, number] => {
  const [first = Number.NaN, second = Number.NaN] = text.split(',').map(Number.parseFloat)
  return [first, second]
}

/** The two map services that turn a position into an address, for the places that we know. */
export function serveGeocoding(server: Hono): void {
  server.get('/reverse_geocoding/v3/', (context) => {
    const [lat, lng] = readPosition(context.req.query('location'))
    const place = placeNear(lat, lng)
    if (!place) return context.json({ status: 1, result: {} })
    const { country, province, city, district, name: street } = place
    return context.json({
      status: 0,
      result: {
        location: { lng, lat },
        formatted_address: addressOf(place),
        addressComponent: { country, province, city, district, street, street_number: '' },
      },
    })
  })

  server.get('/v3/geocode/regeo', (context) => {
    const [lng, lat] = readPosition(context.req.query('location'))
    const place = placeNear(lat, lng)
    if (place?.country !== '中国') return context.json({ status: '0', regeocode: {} })
    // A municipality has no city of its own.
    const city = place.city === place.province ? [] : place.city
    return context.json({
      status: '1',
      regeocode: {
        formatted_address: addressOf(place),
        addressComponent: { country: '中国', province: place.province, city, district: place.district },
      },
    })
  })
}
