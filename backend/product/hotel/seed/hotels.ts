import type { Position } from '../../../../src/util/place/gps.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { nth, seededRandom } from '../../../base/seededRandom.ts'
import { type City, cities } from './cities.ts'
import { type Room, roomsOf } from './rooms.ts'
import { motifs, styles } from './styles.ts'

export interface Hotel {
  id: number
  /** Some endpoints know a hotel by this id. None is also the `id` of a hotel, so mixing up the two shows. */
  dida_id: number
  city: City
  name_cn: string
  name_en: string
  address_cn?: string
  address_en?: string
  position?: Position
  stars: number
  picture: PictureName
  albums: [title: string, pictures: PictureName[]][]
  facilities: string[]
  rooms: Room[]
  /** The weekdays (0 is Sunday) whose nights are always sold out. */
  fullOn: number[]
  /** How many reviews it begins with. */
  seededReviews: number
}

const FIRST_DIDA_ID = 500_000
const FACILITIES =
  '免费WiFi 24小时前台 行李寄存 免费停车 餐厅 中文服务 机场接送机 健身房 室外泳池 洗衣服务 会议室'.split(' ')

function hotelOf(city: City, place: number): Hotel {
  const id = city.firstId + place
  // Each of the smaller cities begins with another kind of house.
  const turn = place + (city.hotels > 10 ? 0 : seededRandom(city.firstId, 'turn', 4) * 3)
  const [picture, kind, englishKind, stars, price, pride] = nth(styles[city.setting], turn)
  const [motif, englishMotif] = nth(motifs[city.setting], place + (city.hotels > 10 ? 0 : city.firstId))
  const [quarter, englishQuarter, street, centre] = nth(city.quarters, place)
  const number = 1 + seededRandom(id, 'number', 168)
  const rooms = roomsOf(id, city.setting, price * (0.88 + seededRandom(id, 'price', 25) / 100))
  const [latitude, longitude] = centre ?? city.position
  const spread = centre ? 0.008 : 0.09
  const nearby = (degrees: number, purpose: string) => degrees + spread * (seededRandom(id, purpose, 900) / 900 - 0.5)
  const isCoast = city.setting === 'coast'
  return {
    id,
    dida_id: FIRST_DIDA_ID + id,
    city,
    name_cn: (isCoast ? '' : city.name) + quarter + motif + kind,
    name_en: `${englishQuarter} ${englishMotif} ${englishKind}`,
    address_cn: `${street}${number}号`,
    address_en: `${number} ${englishQuarter}, ${city.english}`,
    position: [nearby(latitude, 'north'), nearby(longitude, 'east')],
    stars,
    picture,
    albums: [
      ['外观', isCoast ? [picture, 'infinity-pool', 'beach-from-above'] : [picture, 'flower-street-after-rain']],
      ['客房', rooms.flatMap(({ pictures }) => pictures.slice(0, 1))],
      ['大堂', ['lobby']],
      ['餐厅', [isCoast ? 'breakfast' : 'dim-sum', 'bar']],
      ['休闲', ['spa', 'gym']],
    ],
    facilities: [pride, ...FACILITIES.slice(0, 3 + stars * 2)],
    rooms,
    fullOn: [],
    seededReviews: 1 + seededRandom(id, 'reviews', 18),
  }
}

const withoutPlans = (rooms: Room[], place: number) =>
  rooms.map((room, index) => (index === place ? { ...room, plans: [] } : room))

/** What sets single hotels apart, by id. */
const oddities: Record<number, (hotel: Hotel) => Partial<Hotel>> = {
  1: () => ({ seededReviews: 23, rooms: withoutPlans(roomsOf(1, 'coast', 690, 12), 6) }),
  2: ({ albums }) => ({ albums: [...albums, ['餐厅', ['prawn-soup-table', 'mango-sticky-rice', 'cold-drinks']]] }),
  3: ({ albums }) => ({ albums: albums.slice(1) }),
  4: ({ albums }) => ({
    albums: [['Hotel Exterior', ['cliff-hotel', 'cliff-pool-parasol', 'white-village-blue-sea']], ...albums.slice(1)],
  }),
  8: () => ({ fullOn: [5, 6] }),
  10: () => ({ address_cn: undefined, address_en: undefined }),
  11: () => ({ position: undefined }),
  12: () => ({ rooms: [], seededReviews: 0 }),
  14: () => ({ name_cn: '卡伦椰风皇家水疗度假村及海滨国际会议中心酒店' }),
  15: () => ({ seededReviews: 0 }),
  109: () => ({ rooms: [] }),
}

export const hotels: Hotel[] = cities
  .flatMap((city) => Array.from({ length: city.hotels }, (_, place) => hotelOf(city, place)))
  .map((hotel) => ({ ...hotel, ...oddities[hotel.id]?.(hotel) }))
