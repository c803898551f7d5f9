import type { PictureName } from '../../../base/pictureNames.ts'
import { nth, seededRandom } from '../../../base/seededRandom.ts'
import type { Setting } from './styles.ts'

/** One way to book a room. */
export interface Plan {
  id: string
  /** On an ordinary night, in yuan. */
  price: number
  /** How many rooms the hotel sells this way each night. */
  rooms: number
  /** The most in a room. */
  guests: number
  breakfasts: number
  isCancel: boolean
  isOnRequest: boolean
}

export interface Room {
  dida_id: number
  name_cn: string
  name_en: string
  bed: { dida_id: number; name_cn: string; name_en: string }
  pictures: PictureName[]
  facilities: string[]
  plans: Plan[]
}

const FIRST_ROOM = 6_000_000
const FIRST_BED = 7_000_000

const beds = {
  single: { name_cn: '1张单人床', name_en: '1 Single Bed', guests: 1 },
  king: { name_cn: '1张特大床', name_en: '1 King Bed', guests: 2 },
  twin: { name_cn: '2张单人床', name_en: '2 Single Beds', guests: 2 },
  family: { name_cn: '1张大床和1张上下铺', name_en: '1 Queen Bed and 1 Bunk Bed', guests: 3 },
}

/** `factor`: its price relative to the hotel's cheapest room. */
type Kind = [name: string, english: string, picture: PictureName, bed: keyof typeof beds, factor: number]

const kinds: Record<Setting, Kind[]> = {
  coast: [
    ['园景双床房', 'Garden View Twin Room', 'room-twin', 'twin', 1],
    ['阳台海景房', 'Sea View Room with Balcony', 'room-sea-view', 'king', 1.2],
    ['上下铺家庭房', 'Family Room with Bunk Bed', 'room-family', 'family', 1.45],
    ['落日海景套房', 'Sunset Sea View Suite', 'room-suite', 'king', 1.8],
    ['海景泳池别墅', 'Ocean View Pool Villa', 'room-pool', 'king', 2.3],
    ['独行单人间', 'Solo Room', 'room-double', 'single', 1],
    ['林景浴缸房', 'Jungle Bath Room', 'room-bath-tub', 'king', 1.35],
    ['', 'Deluxe Beachfront Room', 'sea-view-room', 'king', 1.6],
    ['池畔双床房', 'Poolside Twin Room', 'room-twin', 'twin', 1.15],
    ['星空阁楼', 'Starlight Loft', 'room-attic', 'king', 1.3],
    ['亲子泳池别墅', 'Family Pool Villa', 'room-pool', 'family', 2.8],
    ['蜜月套房', 'Honeymoon Suite', 'room-suite', 'king', 2.5],
  ],
  town: [
    ['夜景大床房', 'City View King Room', 'room-double', 'king', 1],
    ['园景双床房', 'Garden View Twin Room', 'room-twin', 'twin', 1.1],
    ['上下铺家庭房', 'Family Room with Bunk Bed', 'room-family', 'family', 1.45],
    ['阁楼单人间', 'Attic Single Room', 'room-attic', 'single', 1],
    ['浴缸套房', 'Suite with Bathtub', 'room-bath-tub', 'king', 1.9],
  ],
}

const FACILITIES =
  '空调 免费WiFi 独立卫浴 吹风机 电热水壶 遮光窗帘 小冰箱 保险箱 浴袍 胶囊咖啡机 智能电视 夜床服务'.split(' ')
const STOCKS = [99, 3, 98, 6, 1, 12, 120, 5]
const BREAKFAST = 30

/** Prices end in 8. */
const lucky = (price: number) => Math.round(price / 10) * 10 - 2

/** With breakfast, and cheaper without. Every fifth room can't be cancelled, whichever way it is booked. */
function plansOf(room: number, place: number, price: number, guests: number): Plan[] {
  const plans = [
    { price: lucky(price * 1.06 + BREAKFAST * guests), breakfasts: guests },
    { price: lucky(price), breakfasts: 0 },
  ]
  return plans.map((plan, index) => ({
    ...plan,
    id: `${room}-${index + 1}`,
    rooms: nth(STOCKS, place * 2 + index),
    guests,
    isCancel: place % 5 !== 4,
    isOnRequest: place % 3 !== 2,
  }))
}

export function roomsOf(
  hotel: number,
  setting: Setting,
  price: number,
  count = 3 + seededRandom(hotel, 'rooms', 3),
): Room[] {
  return kinds[setting].slice(0, count).map(([name_cn, name_en, picture, bed, factor], place) => {
    const number = hotel * 100 + place
    const { guests, ...names } = beds[bed]
    return {
      dida_id: FIRST_ROOM + number,
      name_cn,
      name_en,
      bed: { dida_id: FIRST_BED + number, ...names },
      pictures: [...new Set<PictureName>([picture, 'room-bath-tub'])],
      facilities: FACILITIES.slice(0, factor > 1.15 ? undefined : 6),
      plans: plansOf(FIRST_ROOM + number, place, price * factor, guests),
    }
  })
}
