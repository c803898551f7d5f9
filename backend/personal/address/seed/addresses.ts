/** As it is kept: the district says which city and province it lies in. */
export interface KeptAddress {
  readonly id: number
  readonly user_id: number
  readonly name: string
  readonly mobile: string
  readonly district_id: number
  readonly details: string
  readonly is_default: boolean
}

type Row = [user_id: number, name: string, mobile: string, district_id: number, details: string, is_default?: true]

/** The second account has no default one. */
const rows: Row[] = [
  [1, '林小满', '13800138000', 440106, '桂花巷 18 号 3 幢 602 室', true],
  [1, '陈屿', '13900139021', 330106, '文三路 90 号云栖里 2 单元 1101'],
  [1, '曾秀兰', '13700137266', 350203, '环岛南路 27 号海韵花园 5 栋 301'],
  [2, '何杉', '13800138001', 510104, '水井街 36 号锦江小筑 1 栋 804'],
  [2, '何杉', '13800138001', 510107, '天府三街 199 号创意园 B 座前台'],
]

export const seededAddresses = (): KeptAddress[] =>
  rows.map(([user_id, name, mobile, district_id, details, is_default = false], place) => ({
    id: place + 1,
    user_id,
    name,
    mobile,
    district_id,
    details,
    is_default,
  }))
