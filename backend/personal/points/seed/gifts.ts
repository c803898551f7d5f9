import { RewardType } from '../../../../src/service/model/kinds.ts'

/** What goods and prizes consist of. */
export type Gift = { readonly name: string } & (
  | { readonly type: RewardType.posted }
  | { readonly type: RewardType.points | RewardType.money; readonly amount: number }
  | { readonly type: RewardType.coupon; readonly coupon_id: number }
  | { readonly type: RewardType.pack; readonly parts: readonly Gift[] }
)

export const posted = (name: string): Gift => ({ type: RewardType.posted, name })
export const points = (amount: number): Gift => ({ type: RewardType.points, name: `${amount}积分`, amount })
export const money = (amount: number): Gift => ({ type: RewardType.money, name: `${amount}元现金红包`, amount })
export const coupon = (name: string, coupon_id: number): Gift => ({ type: RewardType.coupon, name, coupon_id })
export const pack = (name: string, ...parts: Gift[]): Gift => ({ type: RewardType.pack, name, parts })

export const partsOf = (gift: Gift) => (gift.type === RewardType.pack ? gift.parts : [])
