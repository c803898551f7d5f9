import { RankedType } from '../../../src/service/model/kinds.ts'
import { addRankings } from '../../base/rankings.ts'
import { type SubjectTitle, tours } from './seed/tours.ts'

const bestSold = (subject: SubjectTitle) =>
  tours.filter((tour) => tour.subjects.includes(subject)).sort((one, other) => other.sales - one.sales)

addRankings(RankedType.tour, bestSold, [
  [1, '一日游热卖榜', 'ranking-header-day-trips', '跳岛季'],
  [2, '海岛人气榜', 'ranking-header-islands', '海岛游'],
  [3, '亲子口碑榜', 'ranking-header-family', '亲子'],
  [4, '海景酒店榜', 'ranking-header-hotels', '海景酒店'],
  [5, '在地美食榜', 'ranking-header-food', '美食'],
])
