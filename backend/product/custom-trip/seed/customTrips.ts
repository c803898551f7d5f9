import type { DestinationGroup } from '../../../../src/service/api/destination.ts'
import type { Whole } from '../../../base/endpoint.ts'
import { picture } from '../../../base/picture.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { areas } from '../../destination/seed/areas.ts'

export const services = ['机票', '酒店', '包车', '中文向导', '签证', '景点门票', '特色餐饮', '旅拍'].map(
  (name, place) => ({
    id: 1601 + place,
    name,
  }),
)

const groupedNames = {
  热门海岛: ['普吉岛', '巴厘岛', '马尔代夫', '长滩岛', '苏梅岛', '仙本那', '富国岛', '三亚'],
  泰国: ['普吉岛', '曼谷', '清迈', '甲米', '皮皮岛', '斯米兰群岛'],
  日韩: ['东京', '大阪', '京都', '北海道', '冲绳', '济州岛'],
  欧洲: ['圣托里尼', '巴黎', '罗马', '松恩峡湾', '卡帕多奇亚'],
  国内: ['大理', '桂林', '呼伦贝尔', '阿勒泰'],
  极地: [],
}

/** Trips are also planned to places without a page of their own, which are numbered from here on. */
const FIRST_WITHOUT_PAGE = 1001

export const destinations = [...new Set(Object.values(groupedNames).flat())].map((name, place) => ({
  id: areas.find((area) => area.name === name)?.id ?? FIRST_WITHOUT_PAGE + place,
  name,
}))

export const destinationGroups: Whole<DestinationGroup>[] = Object.entries(groupedNames).map(([name, names]) => ({
  name,
  children: names.flatMap((wanted) => destinations.filter((one) => one.name === wanted)),
}))

const image = (name: PictureName) => `<p><img src="${picture(name)}"></p>`

const HOW = `<p><b>说想法</b>　填好目的地、日期和预算<br><b>看方案</b>　规划师排好每天的吃、住、行<br><b>再付款</b>　行程和价格都确认了才付</p>`

export const introductions: Record<string, string> = {
  PersonalCustom: `<h3>几个人，几天假，其余交给我们</h3><p>带父母、带孩子，或者只有你们两个。不拼团，不赶路，想在哪片海多待一天就多待一天。</p>${image('custom-personal')}${HOW}${image('custom-personal-themes')}`,
  TeamCustom: `<h3>把整个团队带到海边</h3><p>十个人的小组或三百人的年会，都有一位规划师从头跟到尾。会场、车辆和晚宴一次排好，可开企业发票。</p>${image('custom-team')}${HOW}${image('custom-team-themes')}`,
}

/** A flat strip from the picture's middle. */
const strip = (name: PictureName) =>
  `<p><img src="${picture(name)}" style="width: 100%; aspect-ratio: 16 / 9; object-fit: cover"></p>`

const views: [PictureName, places: string[]][] = [
  ['emerald-bay-longtail', ['普吉岛', '甲米', '皮皮岛']],
  ['lagoon-stilt-huts', ['马尔代夫', '仙本那']],
  ['rice-terraces-morning', ['巴厘岛']],
  ['golden-temple-hill', ['曼谷', '清迈']],
  ['castle-cherry-blossom', ['东京', '大阪', '京都']],
  ['snow-hot-spring', ['北海道']],
  ['lighthouse-cape', ['济州岛', '冲绳']],
  ['white-village-blue-sea', ['圣托里尼']],
  ['flower-street-after-rain', ['巴黎', '罗马']],
  ['fjord-viewpoint-ship', ['松恩峡湾']],
  ['balloons-rock-towers', ['卡帕多奇亚']],
  ['snow-peak-lake', ['大理', '阿勒泰']],
  ['karst-river-raft-dawn', ['桂林']],
  ['grassland-yurts-river', ['呼伦贝尔']],
]

const viewOf = (place = '') => views.find(([, places]) => places.includes(place))?.[0] ?? 'twin-bay-viewpoint'

const freeDays: [title: string, words: string, PictureName][] = [
  ['慢慢逛一天', '睡到自然醒，向导带着走老街和本地人的市场，傍晚留给日落。', 'breakfast'],
  ['把最好的风景留给今天', '专车早一点出发，避开人潮；午餐订在看得见风景的位置。', 'car-seven-seat'],
  ['自由安排', '泳池、水疗或者哪里也不去，司机全天待命。', 'spa'],
]

/** The plan that the staff has ready for any request. */
export function planOf(from: string, places: readonly string[], days: number): string {
  const between = Array.from({ length: Math.max(0, days - 2) }, (_, day) => {
    const [title, words, view] = freeDays[day % freeDays.length] ?? ['', '', 'spa']
    const place = places[Math.floor((day * places.length) / (days - 2))]
    return `<h4>第${day + 2}天　${place}，${title}</h4><p>${words}</p>${day < freeDays.length ? strip(view) : ''}`
  })
  return [
    `<h3>${places.join(' + ')} ${days}日定制方案</h3>${strip(viewOf(places[0]))}`,
    `<h4>第1天　${from}出发，抵达${places[0]}</h4><p>司机在到达厅举牌等候，入住后在酒店用晚餐。</p>`,
    ...between,
    days > 1 ? `<h4>第${days}天　返回${from}</h4><p>延迟退房到 14:00，专车送机。</p>` : '',
    '<h4>费用说明</h4><p>价格含所选的各项服务、全程保险和 24 小时中文管家，不含个人消费。</p>',
  ].join('')
}

/** What was remarked in the seeded requests, by their first destination. */
export const remarks: Record<string, string> = {
  巴厘岛: '行程松一点，想住带泳池的别墅。',
  大阪: '孩子六岁，想留一整天给游乐园。',
  马尔代夫: '结婚纪念日，想住两晚水上屋。',
  普吉岛: '需要半天会议室，最后一晚想办海边晚宴。',
  三亚: '年会，要能坐下五十人的宴会厅。',
  大理: '带父母出行，少走台阶。',
  北海道: '都是第一次滑雪，需要中文教练。',
  呼伦贝尔: '想安排骑马和篝火晚会。',
  仙本那: '两个人都有潜水证，想潜三天。',
  富国岛: '有四位同事吃素。',
}

/** The first account's requests: state, type, the city's code, destinations, days until the start, days, adults, children, price, discount. */
export const seededRequests = [
  [3, 1, 440100, ['巴厘岛'], 28, 6, 2, 0, 15_800, 600],
  [4, 1, 310100, ['大阪', '京都'], 41, 7, 2, 1, 26_400, 0],
  [6, 1, 510100, ['马尔代夫'], 55, 5, 2, 0, 32_600, 1200],
  [14, 2, 440300, ['普吉岛', '皮皮岛'], 16, 4, 24, 0, 118_000, 5000],
  [5, 2, 330100, ['三亚'], 33, 3, 46, 0, 96_500, 0],
  [0, 1, 440100, ['大理'], -1, 5, 4, 0, 13_200, 300],
  [12, 1, 420100, ['北海道'], 62, 6, 3, 1, 35_900, 0],
  [7, 1, 320100, ['清迈'], 3, 5, 2, 0, 9800, 0],
  [8, 1, 350200, ['济州岛'], -20, 4, 2, 2, 14_600, 400],
  [9, 2, 110100, ['呼伦贝尔'], -48, 5, 18, 0, 72_000, 2000],
  [13, 1, 440100, ['圣托里尼', '罗马'], -96, 10, 2, 0, 58_800, 1800],
  [10, 1, 610100, ['桂林'], -8, 4, 3, 0, 7600, 0],
  [5, 1, 370200, ['冲绳'], 37, 5, 2, 1, 18_900, 500],
  [1, 1, 440100, ['仙本那'], 48, 5, 2, 0, 0, 0],
  [2, 2, 440300, ['富国岛'], 70, 4, 32, 0, 139_000, 4000],
  [11, 1, 500100, ['阿勒泰'], -30, 8, 2, 0, 0, 0],
] as const
