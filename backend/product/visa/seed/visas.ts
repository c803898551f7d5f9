import { regions } from '../../../base/regions.ts'
import { type Area, areas } from './areas.ts'

export interface Visa {
  readonly id: number
  readonly area: Area
  readonly title: string
  /** Yuan for one person. */
  readonly consulateFee: number
  readonly serviceCharge: number
  readonly workingDays: number
  readonly validity: string
  /** The days that one may stay. */
  readonly stay: number
  /** The ids of the provinces whose residents it takes; without them it takes everybody. */
  readonly provinces?: readonly number[]
  /** It has neither texts nor reviews yet. */
  readonly isNew?: boolean
}

type Terms = Partial<Omit<Visa, 'id' | 'area' | 'title'>>
type Offer = [area: string, title: string, terms?: Terms]

const provincesOf = (names: string) =>
  regions
    .filter(({ pid, name }) => !pid && names.split(' ').some((start) => name.startsWith(start)))
    .map(({ id }) => id)

/** Japan's consulates, and whom each serves. */
const districts = {
  上海: provincesOf('上海 江苏 浙江 安徽 江西'),
  重庆: provincesOf('重庆 四川 云南 贵州 陕西'),
  广州: provincesOf('广东 广西 福建 海南'),
  沈阳: provincesOf('辽宁 吉林 黑龙江'),
  北京: provincesOf('北京 天津 河北 山西 内蒙古 山东 河南 湖北 湖南 西藏 甘肃 青海 宁夏 新疆'),
}

const named: Offer[] = [
  ['泰国', '泰国旅游签证（贴纸签）', { serviceCharge: 50 }],
  ['日本', '日本单次旅游签证（上海送签）', { provinces: districts.上海 }],
  ['澳大利亚', '澳大利亚旅游签证（电子签，一年多次）', { serviceCharge: 220, validity: '一年内多次入境' }],
  [
    '韩国',
    '韩国五年多次旅游签证',
    { consulateFee: 630, serviceCharge: 169, workingDays: 10, validity: '五年内多次入境' },
  ],
  ['新西兰', '新西兰访问签证（电子签）', { serviceCharge: 200, validity: '五年内多次入境' }],
  ['新加坡', '新加坡个人旅游签证（电子签）', { serviceCharge: 120, validity: '35天至两年，以领馆签发为准' }],
  ['法国', '法国申根短期旅游签证', { serviceCharge: 359, validity: '按行程签发' }],
  ['越南', '越南单次入境电子签证', { serviceCharge: 49.5 }],
  [
    '泰国',
    '泰国半年多次旅游签证',
    { consulateFee: 1000, serviceCharge: 188, workingDays: 7, validity: '半年内多次入境', isNew: true },
  ],
]

const japanKinds: [name: string, consulateFee: number, validity: string, stay: number][] = [
  ['单次旅游', 200, '签发之日起90天', 15],
  ['三年多次旅游', 700, '三年内多次入境', 30],
  ['五年多次旅游', 1100, '五年内多次入境', 90],
  ['冲绳三年多次', 620, '三年内多次入境', 30],
  ['东北六县三年多次', 650, '三年内多次入境', 30],
  ['大学生单次旅游', 160, '签发之日起90天', 15],
  ['单次探亲访友', 360, '签发之日起90天', 90],
]

const japanServices: [words: string, serviceCharge: number, workingDays: number][] = [
  ['', 99, 8],
  ['，简化材料', 199, 10],
  ['，加急', 399, 5],
]

const toJapan = Object.entries(districts).flatMap(([city, provinces]) =>
  japanServices.flatMap(([words, serviceCharge, workingDays]) =>
    japanKinds.map(
      ([name, consulateFee, validity, stay]): Offer => [
        '日本',
        `日本${name}签证（${city}送签${words}）`,
        { consulateFee, serviceCharge, workingDays, validity, stay, provinces },
      ],
    ),
  ),
)

const usual = areas
  .filter(({ title }) => title !== '日本')
  .flatMap(({ title, days }): Offer[] => [
    [title, `${title}个人旅游签证（全国受理）`],
    [title, `${title}旅游签证（加急办理，专人跟进）`, { serviceCharge: 368, workingDays: Math.ceil(days / 2) }],
  ])

const isNamed = ([, title]: Offer) => named.some(([, other]) => other === title)

export const visas: readonly Visa[] = [...named, ...toJapan.filter((offer) => !isNamed(offer)), ...usual].flatMap(
  ([areaTitle, title, terms], place) =>
    areas
      .filter((area) => area.title === areaTitle)
      .map((area) => ({
        id: place + 1,
        area,
        title,
        consulateFee: area.fee,
        serviceCharge: 99,
        workingDays: area.days,
        validity: `签发之日起${Math.max(90, area.stay)}天`,
        stay: area.stay,
        ...terms,
      })),
)
