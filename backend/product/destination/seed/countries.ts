import type { PictureName, VideoName } from '../../../base/pictureNames.ts'

export interface Country {
  readonly english: string
  readonly picture: PictureName
  readonly video?: VideoName
  /** Shown on the page of more destinations. */
  readonly isHot?: boolean
  /** Hours ahead of Beijing. */
  readonly hoursAhead: number
  readonly currency: string
  readonly season: string
  readonly emergency: string
}

const country = (
  english: string,
  picture: PictureName,
  hoursAhead: number,
  currency: string,
  season: string,
  emergency: string,
  more: Partial<Country> = {},
): Country => ({ english, picture, hoursAhead, currency, season, emergency, ...more })

const HOT = { isHot: true }

export const countries = {
  泰国: country('Thailand', 'thailand', -1, '泰铢', '11 月至次年 4 月', '旅游警察 1155', HOT),
  日本: country('Japan', 'japan', 1, '日元', '3 至 5 月，10 至 11 月', '报警 110，急救 119', HOT),
  中国: country('China', 'karst-river-raft-dawn', 0, '人民币', '4 至 10 月', '报警 110，急救 120', HOT),
  挪威: country('Norway', 'fjord-viewpoint-ship', -7, '挪威克朗', '夏看峡湾，冬看极光', '报警 112', HOT),
  印度尼西亚: country('Indonesia', 'indonesia', 0, '印尼盾', '5 至 9 月', '报警 110', { ...HOT, video: 'jungle-fall' }),
  马尔代夫: country('Maldives', 'maldives', -3, '拉菲亚，美元通用', '11 月至次年 4 月', '报警 119'),
  越南: country('Vietnam', 'vietnam', -1, '越南盾', '2 至 8 月', '报警 113'),
  菲律宾: country('Philippines', 'philippines', 0, '菲律宾比索', '11 月至次年 5 月', '报警 911'),
  希腊: country('Greece', 'white-village-blue-sea', -6, '欧元', '5 至 10 月', '报警 112'),
  土耳其: country('Türkiye', 'turkey', -5, '土耳其里拉', '4 至 10 月', '报警 112'),
  荷兰: country('Netherlands', 'tulip-field-windmill', -7, '欧元', '4 至 5 月', '报警 112'),
  新西兰: country('New Zealand', 'new-zealand', 4, '新西兰元', '12 月至次年 3 月', '报警 111'),
}

export type CountryName = keyof typeof countries
