/*
 * Feeds four best-seller lists to the shared rankings: two for transfers and two for ferries, each
 * drawn from the rides on sale of its type.
 */
import { ProductType, RankedType } from '../../../src/service/model/kinds.ts'
import { addRankings } from '../../base/rankings.ts'
import { ridesOnSale, totalSalesOf } from './catalogue.ts'
import type { Ride, RideType } from './seed/plan.ts'

/**
 * Rides without a price are left out. The filter makes a new array, so sorting in place doesn't
 * reorder the list from ridesOnSale.
 */
const bestSold = (type: RideType) => (belongs: (ride: Ride) => boolean) =>
  ridesOnSale(type)
    .filter((ride) => ride.price && belongs(ride))
    .sort((one, other) => totalSalesOf(other) - totalSalesOf(one))

/**
 * Must equal the tab name in seed/ferries.ts, or crossings would count as charters.
 */
const isCrossing = ({ tab }: Ride) => tab === '渡轮船票'

addRankings(RankedType.transfer, bestSold(ProductType.transfer), [
  [9, '接送机热卖榜', 'ranking-header-transfers', () => true],
  [10, '码头接送榜', 'ranking-header-piers', ({ tab }: Ride) => tab === '码头接送'],
])

addRankings(RankedType.ferry, bestSold(ProductType.ferry), [
  [11, '出海热卖榜', 'ranking-header-charters', (ride) => !isCrossing(ride)],
  [12, '渡轮船票榜', 'ranking-header-ferries', isCrossing],
])
