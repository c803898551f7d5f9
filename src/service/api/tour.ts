import { WITH_TOKEN } from '../BaseService'
import type { InterestType } from '../kinds'
import { main } from '../main'
import { type DatePrice, PAGE_SIZE, type Paged, PRICE_DAYS, startPayment } from './common'

export interface Tag {
  id?: number
  name?: string
}

/** A place that something holds in a ranking list. */
export interface RankingPlace {
  ranking_id?: number
  ranking_name: string
  sort?: number
  icon?: string
  type?: number
}

/** A tour package as the lists show it. */
export interface PackageCard {
  id: number
  title: string
  /** One picture in several crops. */
  thumbnails?: { url?: string }[]
  covers?: string[]
  cover?: string
  /** -1: there is no price yet. */
  low_price?: number
  price_info?: { price?: number }
  /** Added to every price before it is shown. */
  markup?: number
  tags?: Tag[]
  rankings?: RankingPlace[]
  hot?: number
  sales?: number
  is_favorite?: boolean
}

/** `filter` is the ranking of what the traveller likes, `exclude` the ids that the list already holds. */
export const packageWithType = ({ exclude, ...parameters }: { page: number; filter: string; exclude?: string }) =>
  main.get<Paged<PackageCard>>(
    '/package/get_with_type',
    { ...parameters, page_size: PAGE_SIZE, exclude: exclude || undefined },
    WITH_TOKEN,
  )

/** The packages of one sub type. */
export const getPackageList = (parameters: { sub_id: number }) => main.get('/package/list', parameters)

/** How much each kind of interest counts for the recommendations. */
export const packageWeight = () => main.get<{ type: InterestType; weight: number }[]>('/package/weight')

export interface Subject {
  id: number
  title?: string
  /** 1: the tab shows a picture, `checked` or `no_checked`. */
  use_img?: number
  checked?: string
  no_checked?: string
}

export const getHotSubject = ({ areaId }: { areaId?: number } = {}) =>
  main.get<Subject[]>('/subject/hot', { area_id: areaId })

export type SubjectPackages = { subject_id: number; areaId?: number; page?: number; page_size?: number }

export const subjectPackages = ({ subject_id, areaId, page = 1, page_size = PAGE_SIZE }: SubjectPackages) =>
  main.get<PackageCard[]>('/subject/packages', { subject_id, page, page_size, area_id: areaId }, WITH_TOKEN)

export const packageInfo = (parameters: { pid: number }) => main.get('/package/info', parameters, WITH_TOKEN)

/** The variants of a package. */
export const packageLineList = (parameters: { pid: number }) =>
  main.get<{ id: number; title: string }[]>('/package/line/list', parameters)

export const packageLineInfo = (parameters: { pid: number; line_id: number }) =>
  main.get('/package/line/detail', parameters)

export const packageDatePrice = (parameters: { pid: number; line_id: number }) =>
  main.get<DatePrice[]>('/package/date_price', { ...parameters, page_size: PRICE_DAYS }, WITH_TOKEN)

/** Adds the package to the favourites or takes it out. */
export const likePackage = (parameters: { id: number }) => main.get('/mine/package/favorite', parameters, WITH_TOKEN)

export type PackageOrder = {
  /** The line of the package; the reservation by steps, which has no lines, sends the package itself. */
  meal_id: number
  date: string
  /** The ids of the travellers. */
  members: number[]
  /** 1 a pet comes along, 2 a relative with a disability. */
  tips: (1 | 2)[]
  remark: string
  pay_config_id: number
  user_coupon_id?: number
  /** For each day "date,hotel,room,need". */
  hotel?: string[]
  /** For each day "date,car". */
  car?: string[]
}

/** Orders a tour package. */
export const pay = ({ hotel, car, ...order }: PackageOrder) =>
  startPayment('/recharge/payStart', {
    ...order,
    hotel: hotel?.length ? hotel : undefined,
    car: car?.length ? car : undefined,
  })
