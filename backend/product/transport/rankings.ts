import { ProductType, RankedType } from '../../../src/service/model/kinds.ts'
import { addRankings, type Ranking } from '../../base/rankings.ts'
import { ridesOnSale, totalSalesOf } from './catalogue.ts'
import type { Ride, RideType } from './seed/plan.ts'

const { ferry, transfer } = ProductType

const ranking = (
  id: number,
  name: string,
  header: Ranking['header'],
  type: RideType,
  belongs: (ride: Ride) => boolean = () => true,
): Ranking => ({
  id,
  type: type === ferry ? RankedType.ferry : RankedType.transfer,
  name,
  header,
  ranked: () =>
    ridesOnSale(type)
      .filter((ride) => ride.price && belongs(ride))
      .sort((one, other) => totalSalesOf(other) - totalSalesOf(one)),
})

const isCrossing = ({ tab }: Ride) => tab === '渡轮船票'

addRankings(
  ranking(9, '接送机热卖榜', 'ranking-header-transfers', transfer),
  ranking(10, '码头接送榜', 'ranking-header-piers', transfer, ({ tab }) => tab === '码头接送'),
  ranking(11, '包船热卖榜', 'ranking-header-charters', ferry, (ride) => !isCrossing(ride)),
  ranking(12, '渡轮船票榜', 'ranking-header-ferries', ferry, isCrossing),
)
