import type { ShareInfo } from '@/service/api/app'
import { ShareType } from '@/service/model/kinds'
import { readId } from '@/util/json'
import type { Amount } from '@/util/money'
import { Base64Util } from '@/util/text'
import type { Reported } from '../moderation/report'

/** What has no id of its own, such as a search, is shared with this one. */
export const NO_ID = -1

/** What a page says about the thing that it shares. It fills in what its kind of poster shows. */
export interface ShareContent {
  readonly type: ShareType
  readonly id: number
  readonly title?: string | null
  readonly cover?: string | null
  readonly address?: string | null
  /** How many like it. */
  readonly heartCount?: number | null
  readonly tags?: readonly string[]
  readonly lowPrice?: Amount
  /** The price after a discount; 0 without one. */
  readonly dis_min_price?: Amount
  /** Goods: how many were sold. */
  readonly sales?: string | number | null
  /** A flight search and a ranking have a second line. */
  readonly subTitle?: string | null
  readonly redEnvelopeType?: number
  /** How far all users have come with a red envelope, of `target`. This user has come `ownCount` far, of `threshold`. */
  readonly completeCount?: number
  readonly target?: number
  readonly ownCount?: number
  readonly threshold?: number
  /** With it the panel offers to report the content. */
  readonly reportData?: Reported | null
}

/** What the panel sends. */
export interface ShareLinks {
  readonly url?: string
  /** The app's own link, where `url` leads to one piece of content. */
  readonly url_2?: string
  readonly desc?: string | null
}

export type PosterLayout = 'tour' | 'post' | 'product' | 'flight' | 'promotion' | 'redEnvelope' | 'goods' | 'ranking'

interface Kind {
  readonly layout?: PosterLayout
  /** What the poster promises to those who scan it. */
  readonly slogan?: string
  /** The page of the mini program that a WeChat card opens. If it ends in "=", the id is added. */
  readonly page?: string
}

const offer = (layout: PosterLayout, page: string): Kind => ({ layout, slogan: '查看专属好价', page })
const deal = offer('promotion', '/promotionalActivity/groupdetail/groupdetail?id=')
const combo = offer('promotion', '/promotionalActivity/discountdetail/discountdetail?id=')

const kinds: Partial<Record<number, Kind>> = {
  [ShareType.tour]: { layout: 'tour', slogan: '查看热门套餐', page: '/pagesB/index/two/fond/fond?datas=' },
  [ShareType.transfer]: offer('product', '/pagesJieShongJi/font/font?pid='),
  [ShareType.ferry]: offer('product', '/pagesBoat/font/font?pid='),
  [ShareType.hotel]: offer('product', '/pagesHotel/hotel-details/hotel-details?id='),
  [ShareType.flightSearch]: offer('flight', '/pagesFlight/search'),
  [ShareType.destination]: {
    layout: 'post',
    slogan: '查看热门目的地',
    page: '/pagesB/index/two/clickBourn/clickBourn?id=',
  },
  [ShareType.note]: { layout: 'post', slogan: '查看热门攻略', page: '/pagesC/1strategy/two/picture/picture?item=' },
  [ShareType.guide]: { layout: 'post', slogan: '查看出行指南', page: '/pagesC/diamond/diamondinfo?id=' },
  [ShareType.video]: { layout: 'post', slogan: '查看出行指南', page: '/pagesC/1strategy/two/video/video?id=' },
  [ShareType.internationalHotel]: offer('product', '/pagesHotelGuoJi/hotel-details/hotel-details?id='),
  [ShareType.dealTour]: deal,
  [ShareType.comboTour]: combo,
  // No page of this app shares with these two numbers. They mean the same as the two before them.
  13: deal,
  14: combo,
  [ShareType.dealRide]: deal,
  [ShareType.comboRide]: combo,
  [ShareType.redEnvelope]: {
    layout: 'redEnvelope',
    slogan: '领取现金瓜分红包',
    page: '/promotionalActivity/carvedetail/carvedetail?id=',
  },
  [ShareType.goods]: { layout: 'goods', slogan: '查看热门商品' },
  [ShareType.ranking]: { layout: 'ranking' },
}

export const kindOf = ({ type }: ShareContent): Kind => kinds[type] ?? {}

export function miniProgramPage(content: ShareContent): string {
  const { page = 'pages/index/index' } = kindOf(content)
  return page.endsWith('=') ? page + content.id : page
}

export function linksTo({ type, id, title }: ShareContent, info: Partial<ShareInfo>): ShareLinks {
  const code = encodeURIComponent(Base64Util.encode(`${type}-${id}`))
  return { desc: title, url: (info.product_url ?? '').replaceAll('{p}', code), url_2: info.url }
}

/** What a link's code stands for; nothing when it is unreadable. */
export function readCode(code: string): Pick<ShareContent, 'type' | 'id'> | undefined {
  const [, type, id] = /^(\d+)-(-?\d+)$/.exec(Base64Util.decode(code) ?? '') ?? []
  return type && id ? { type: Number(type), id: readId(id) } : undefined
}
