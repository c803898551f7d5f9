import type { DatePrice } from '../../../src/service/api/common.ts'
import type { OfferLine } from '../../../src/service/api/promotion.ts'
import { ProductType } from '../../../src/service/model/kinds.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import { photo, picture, video } from '../../base/picture.ts'
import type { PictureName, VideoName } from '../../base/pictureNames.ts'
import { seededRandom } from '../../base/seededRandom.ts'
import { refuseChanged } from '../../base/shown.ts'
import * as catalogue from '../ride/catalogue.ts'
import { findTour, heatOf } from '../tour/catalogue.ts'
import * as tourLines from '../tour/line.ts'
import { galleryOf } from '../tour/texts.ts'
import type { WareKey } from './seed/plan.ts'

export type Line = tourLines.Line | catalogue.Line

/** A tour, a transfer or a ferry, as far as promotions treat them alike. */
export interface Ware {
  readonly name: string
  readonly cover: PictureName
  /** The address of its picture on a card. */
  readonly image: string
  readonly assets: string[]
  readonly tags: string[]
  readonly heat: number
  /** The lowest price outside of promotions. */
  readonly price: number
  readonly lines: Line[]
  readonly isOnSale: boolean
}

/** A ride has a line for each combination of its options; a promotion offers the first few. */
const MOST_LINES = 4

const assetsOf = (pictures: readonly PictureName[], clip?: VideoName) => [
  ...(clip ? [video(clip)] : []),
  ...pictures.map(photo),
]

function tourWare(id: number): Ware {
  const tour = findTour(id)
  return {
    name: tour.title,
    cover: tour.picture,
    image: picture(tour.picture, tour.cardHeight),
    assets: assetsOf(galleryOf(tour), tourLines.programmeOf(tour).video),
    tags: [...tour.tags],
    heat: heatOf(tour),
    price: tour.price ?? 0,
    lines: tourLines.linesOf(tour),
    isOnSale: true,
  }
}

function rideWare(id: number): Ware {
  const ride = catalogue.rides.find((one) => one.id === id) ?? refuse('该产品已下架')
  return {
    name: ride.name,
    cover: ride.pictures[0],
    image: picture(ride.pictures[0]),
    assets: assetsOf(ride.pictures),
    tags: ride.services.slice(0, 2).map(([name]) => name),
    heat: 900 + seededRandom(id, 'heat', 8000),
    price: ride.price ?? 0,
    lines: catalogue.linesOf(ride).slice(0, MOST_LINES),
    isOnSale: catalogue.rideOnSale(id) !== undefined,
  }
}

export const wareOf = ({ type, package_id }: WareKey): Ware =>
  type === ProductType.tour ? tourWare(package_id) : rideWare(package_id)

export const lineRecord = (line: Line): Whole<OfferLine> => ({
  id: line.id,
  title: line.title,
  ...('ride' in line ? catalogue.fixedEndOf(line) : { type: null, address: null }),
})

export const lineAmong = (lines: readonly Line[], id: number): Line =>
  lines.find((line) => line.id === id) ?? refuse('该活动没有这个套餐')

export type Day = Whole<DatePrice> & { id: number }

/** At the everyday prices. A day's id tells the kind of product, the line and the date. */
export function everydayPrices(line: Line): Day[] {
  const [type, days] =
    'ride' in line ? [line.ride.type, catalogue.daysOf(line)] : [ProductType.tour, tourLines.daysOf(line)]
  return days.map((day) => ({ ...day, id: Number(`${type}${line.id}${day.date.replaceAll('-', '').slice(2)}`) }))
}

/** The line that has the day of that id, and the day. */
export function findDay(lines: readonly Line[], daysOf: (line: Line) => Day[], id: number): { line: Line; day: Day } {
  const found = lines.flatMap((line) => daysOf(line).flatMap((day) => (day.id === id ? { line, day } : [])))
  return found[0] ?? refuseChanged('该日期不可预订')
}
