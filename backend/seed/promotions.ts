import type { PictureName } from '../base/pictureNames.ts'

/** A group buy or flash sale of a tour. */
export interface Activity {
  readonly id: number
  readonly tour: number
  readonly kind: 'group' | 'flash'
  readonly price: number
  readonly heat: number
}

export const activities: readonly Activity[] = [
  { id: 1, tour: 6, kind: 'group', price: 1299, heat: 8642 },
  { id: 2, tour: 16, kind: 'flash', price: 268, heat: 5310 },
  { id: 3, tour: 26, kind: 'group', price: 1280, heat: 4127 },
  { id: 4, tour: 45, kind: 'flash', price: 598, heat: 3904 },
  { id: 5, tour: 32, kind: 'group', price: 199, heat: 2876 },
]

/** Every so many travellers, one pays less; some bring gifts. */
export interface Combo {
  readonly id: number
  readonly tour: number
  readonly every: number
  /** What that traveller pays, in percent. */
  readonly percent: number
  readonly gifts: readonly string[]
  readonly heat: number
}

export const combos: readonly Combo[] = [
  { id: 1, tour: 18, every: 2, percent: 85, gifts: ['落日合影 1 张'], heat: 6258 },
  { id: 2, tour: 17, every: 3, percent: 50, gifts: [], heat: 3471 },
  { id: 3, tour: 22, every: 0, percent: 100, gifts: ['欢迎果盘'], heat: 2190 },
]

export interface RedEnvelope {
  readonly id: number
  readonly name: string
  readonly picture: PictureName
  readonly joined: number
}

export const redEnvelopes: readonly RedEnvelope[] = [
  { id: 1, name: '邀三位好友拆红包，最高抵 88 元船票', picture: 'banner-beach-things', joined: 15862 },
]
