export type PriceRange = readonly [from: number, to: number]

/** The filter for hotels. */
export interface HotelFilter {
  /** The chosen numbers of stars, the highest first. `UNRATED` can't be combined with others. */
  readonly stars: readonly number[]
  /** The lowest and the highest price of a night, as the slider shows them. */
  readonly prices: PriceRange
  /** The label of the chosen preset, unless the slider was moved. */
  readonly preset?: string
}

/** The slider's end, which stands for "no limit". */
export const TOP_PRICE = 2000
/** What the back end is sent for "no limit". */
const NO_LIMIT = 999_999
const UNRATED = 0

export const ANY_HOTEL: HotelFilter = { stars: [], prices: [0, TOP_PRICE] }

export const starLevels = [
  { label: '五星', stars: 5 },
  { label: '四星', stars: 4 },
  { label: '三星', stars: 3 },
  { label: '二星', stars: 2 },
  { label: '一星', stars: 1 },
  { label: '其他', stars: UNRATED },
]

export interface PricePreset {
  readonly label: string
  readonly prices: PriceRange
}

export const pricePresets: readonly PricePreset[] = [
  { label: '100以下', prices: [0, 100] },
  { label: '100-200', prices: [100, 200] },
  { label: '200-300', prices: [200, 300] },
  { label: '300-400', prices: [300, 400] },
  { label: '400-600', prices: [400, 600] },
  { label: '600-800', prices: [600, 800] },
  { label: '800-1200', prices: [800, 1200] },
  { label: '1200以上', prices: [1200, TOP_PRICE] },
]

export function toggleStars(filter: HotelFilter, tapped: number): HotelFilter {
  if (tapped === UNRATED) return { ...filter, stars: [UNRATED] }
  const others = filter.stars.filter((stars) => stars !== UNRATED && stars !== tapped)
  const stars = filter.stars.includes(tapped) ? others : [...others, tapped].sort((one, other) => other - one)
  return { ...filter, stars }
}

export function togglePreset({ stars, preset }: HotelFilter, tapped: PricePreset): HotelFilter {
  return preset === tapped.label ? { ...ANY_HOTEL, stars } : { stars, prices: tapped.prices, preset: tapped.label }
}

export const limitText = (price: number): string => (price === TOP_PRICE ? '不限' : String(price))

export function priceText({ prices: [from, to] }: HotelFilter): string {
  return from === 0 && to === TOP_PRICE ? '不限' : `￥${from}-${limitText(to)}`
}

export function starText({ stars }: HotelFilter): string {
  return starLevels.flatMap((level) => (stars.includes(level.stars) ? level.label : [])).join('、')
}

/** The filter as the back end takes it. It can't search for unrated hotels: "其他" filters nothing. */
export function filterQuery({ stars, prices: [from, to] }: HotelFilter) {
  return { starStr: stars.filter((level) => level !== UNRATED).join('、'), from, to: to === TOP_PRICE ? NO_LIMIT : to }
}
