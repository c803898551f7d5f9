import { RankedType } from '../../../src/service/model/kinds.ts'
import { addRankings } from '../../base/rankings.ts'
import { openAreas } from './catalogue.ts'

const thaiIslands = ['普吉岛', '皮皮岛', '苏梅岛', '斯米兰群岛', '皇帝岛', '珊瑚岛']
const honeymoon = ['巴厘岛', '马尔代夫', '长滩岛', '苏梅岛', '圣托里尼', '卡帕多奇亚', '皇后镇']

const mostVisited = (names?: string[]) => openAreas().filter(({ name }) => names?.includes(name) ?? true)

addRankings(RankedType.destination, mostVisited, [
  [6, '目的地人气榜', 'ranking-header-places', undefined],
  [7, '泰国海岛榜', 'ranking-header-thai-islands', thaiIslands],
  [8, '蜜月榜', 'ranking-header-honeymoon', honeymoon],
])
