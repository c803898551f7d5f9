import type { RankingPlace } from '../../src/service/api/product/tour.ts'
import { ProductType, RankedType } from '../../src/service/model/kinds.ts'
import type { Whole } from '../base/endpoint.ts'
import { icon } from '../base/icon.ts'
import type { PictureName } from '../base/pictureNames.ts'
import { openAreas } from '../destination/catalogue.ts'
import { type SubjectTitle, tours } from '../tour/seed/tours.ts'
import { ridesOnSale, totalSalesOf } from '../transport/catalogue.ts'
import type { Ride, RideType } from '../transport/seed/plan.ts'

export interface Ranking {
  readonly id: number
  readonly type: RankedType
  readonly name: string
  readonly header: PictureName
  /** What stands in it now, the best first. */
  ranked(): readonly { id: number }[]
}

/** How many items of a ranking get its badge. */
const BADGED_PLACES = 3

const ofTours = (subject: SubjectTitle) => ({
  type: RankedType.tour,
  ranked: () => tours.filter((tour) => tour.subjects.includes(subject)).sort((one, other) => other.sales - one.sales),
})

const ofRides = (type: RideType, belongs: (ride: Ride) => boolean = () => true) => ({
  type: type === ProductType.ferry ? RankedType.ferry : RankedType.transfer,
  ranked: () =>
    ridesOnSale(type)
      .filter((ride) => ride.price && belongs(ride))
      .sort((one, other) => totalSalesOf(other) - totalSalesOf(one)),
})

/** Without names, all of them. */
const ofAreas = (...names: string[]) => ({
  type: RankedType.destination,
  ranked: () => openAreas().filter(({ name }) => !names.length || names.includes(name)),
})

const { ferry, transfer } = ProductType
const isCrossing = ({ tab }: Ride) => tab === '渡轮船票'

export const rankings: readonly Ranking[] = [
  { id: 1, name: '一日游热卖榜', header: 'ranking-header-day-trips', ...ofTours('跳岛季') },
  { id: 2, name: '海岛人气榜', header: 'ranking-header-islands', ...ofTours('海岛游') },
  { id: 3, name: '亲子口碑榜', header: 'ranking-header-family', ...ofTours('亲子') },
  { id: 4, name: '海景酒店榜', header: 'ranking-header-hotels', ...ofTours('海景酒店') },
  { id: 5, name: '在地美食榜', header: 'ranking-header-food', ...ofTours('美食') },
  { id: 6, name: '目的地人气榜', header: 'ranking-header-places', ...ofAreas() },
  {
    id: 7,
    name: '泰国海岛榜',
    header: 'ranking-header-thai-islands',
    ...ofAreas('普吉岛', '皮皮岛', '苏梅岛', '斯米兰群岛', '皇帝岛', '珊瑚岛'),
  },
  {
    id: 8,
    name: '蜜月榜',
    header: 'ranking-header-honeymoon',
    ...ofAreas('巴厘岛', '马尔代夫', '长滩岛', '苏梅岛', '圣托里尼', '卡帕多奇亚', '皇后镇'),
  },
  { id: 9, name: '接送机热卖榜', header: 'ranking-header-transfers', ...ofRides(transfer) },
  { id: 10, name: '码头接送榜', header: 'ranking-header-piers', ...ofRides(transfer, ({ tab }) => tab === '码头接送') },
  { id: 11, name: '包船热卖榜', header: 'ranking-header-charters', ...ofRides(ferry, (ride) => !isCrossing(ride)) },
  { id: 12, name: '渡轮船票榜', header: 'ranking-header-ferries', ...ofRides(ferry, isCrossing) },
]

/** The badges of a tour, a ride or a destination, the best one first. */
export function rankingPlaces(type: RankedType, id: number): Whole<RankingPlace>[] {
  return rankings
    .filter((ranking) => ranking.type === type)
    .map((ranking) => ({
      type,
      ranking_id: ranking.id,
      ranking_name: ranking.name,
      sort: ranking.ranked().findIndex((one) => one.id === id) + 1,
      icon: icon('trophy'),
    }))
    .filter(({ sort }) => sort >= 1 && sort <= BADGED_PLACES)
    .sort((one, other) => one.sort - other.sort)
}
