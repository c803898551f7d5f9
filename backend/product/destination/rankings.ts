import { RankedType } from '../../../src/service/model/kinds.ts'
import { addRankings, type Ranking } from '../../base/rankings.ts'
import { openAreas } from './catalogue.ts'

/** Without names, of all destinations. */
const ranking = (id: number, name: string, header: Ranking['header'], ...names: string[]): Ranking => ({
  id,
  type: RankedType.destination,
  name,
  header,
  ranked: () => openAreas().filter((area) => !names.length || names.includes(area.name)),
})

const thaiIslands = ['普吉岛', '皮皮岛', '苏梅岛', '斯米兰群岛', '皇帝岛', '珊瑚岛']
const honeymoon = ['巴厘岛', '马尔代夫', '长滩岛', '苏梅岛', '圣托里尼', '卡帕多奇亚', '皇后镇']

addRankings(
  ranking(6, '目的地人气榜', 'ranking-header-places'),
  ranking(7, '泰国海岛榜', 'ranking-header-thai-islands', ...thaiIslands),
  ranking(8, '蜜月榜', 'ranking-header-honeymoon', ...honeymoon),
)
