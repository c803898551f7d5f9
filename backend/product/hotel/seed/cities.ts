import { HotelRegion } from '../../../../src/service/model/kinds.ts'
import type { Position } from '../../../../src/util/place/gps.ts'
import { type PlaceName, places } from '../../../base/places.ts'
import type { Setting } from './styles.ts'

/** A part of town, which lends its name to hotels, and a street there. Only one far from the centre needs its position. */
type Quarter = [name: string, english: string, street: string, position?: Position]

export interface City {
  code: string
  region: HotelRegion
  name: string
  english: string
  /** Its province, or abroad its country. */
  within: string
  position: Position
  setting: Setting
  quarters: Quarter[]
  /** How many hotels it has, and the id of the first. */
  hotels: number
  firstId: number
  /** Offered before anything is typed. */
  isHot: boolean
  /** The list of hot cities leaves out its code, as an example of a city without one. */
  hidesCode?: boolean
}

type Told = Pick<City, 'english' | 'setting' | 'quarters'> & Partial<City> & { place: PlaceName }

const told: Told[] = [
  {
    place: '普吉岛',
    english: 'Phuket',
    setting: 'coast',
    hotels: 36,
    quarters: [
      ['卡塔', 'Kata', '卡塔海滩椰林路', [7.8203, 98.3005]],
      ['攀瓦角', 'Panwa', '攀瓦角日落湾', [7.8146, 98.4025]],
      ['奈汉', 'Nai Harn', '奈汉湖畔榕树巷', [7.779, 98.3085]],
      ['卡马拉', 'Kamala', '卡马拉海岬观海路', [7.956, 98.286]],
      ['卡伦', 'Karon', '卡伦海滩中心路', [7.8436, 98.2975]],
      ['芭东', 'Patong', '芭东，海滨大道', [7.8965, 98.2995]],
      ['邦涛', 'Bang Tao', '邦涛湾泻湖路', [8.002, 98.296]],
      ['迈考', 'Mai Khao', '迈考海滩木麻黄路', [8.14, 98.301]],
      ['拉威', 'Rawai', '拉威渔村码头路', [7.7757, 98.327]],
    ],
  },
  {
    place: '成都',
    english: 'Chengdu',
    setting: 'town',
    hotels: 120,
    quarters: [
      ['锦里', 'Jinli', '武侯区武侯祠大街'],
      ['春熙路', 'Chunxi Road', '锦江区红星路三段'],
      ['浣花溪', 'Huanhuaxi', '青羊区青华路'],
      ['宽窄巷子', 'Kuanzhai Alley', '青羊区，长顺上街'],
      ['九眼桥', 'Jiuyan Bridge', '锦江区滨江东路'],
      ['熊猫基地', 'Panda Base', '成华区熊猫大道'],
      ['金融城', 'Financial City', '高新区天府大道北段'],
      ['文殊院', 'Wenshu Temple', '青羊区文殊院街'],
      ['玉林', 'Yulin', '武侯区玉林西路'],
      ['东郊记忆', 'East Suburb', '成华区建设南路'],
      ['青龙湖', 'Qinglong Lake', '龙泉驿区成洛大道'],
    ],
  },
  {
    place: '北京',
    english: 'Beijing',
    setting: 'town',
    quarters: [
      ['南锣鼓巷', 'Nanluoguxiang', '东城区板厂胡同'],
      ['国贸', 'Guomao', '朝阳区建国门外大街'],
      ['颐和园', 'Summer Palace', '海淀区新建宫门路'],
    ],
  },
  {
    place: '上海',
    english: 'Shanghai',
    setting: 'town',
    quarters: [
      ['豫园', 'Yu Garden', '黄浦区福佑路'],
      ['陆家嘴', 'Lujiazui', '浦东新区世纪大道'],
      ['衡山路', 'Hengshan Road', '徐汇区衡山路'],
    ],
  },
  {
    place: '三亚',
    english: 'Sanya',
    setting: 'coast',
    quarters: [
      ['亚龙湾', 'Yalong Bay', '吉阳区龙塘路'],
      ['海棠湾', 'Haitang Bay', '海棠区海棠北路'],
      ['大东海', 'Dadonghai', '吉阳区榆亚路'],
    ],
  },
  {
    place: '杭州',
    english: 'Hangzhou',
    setting: 'town',
    quarters: [
      ['灵隐', 'Lingyin', '西湖区法云弄'],
      ['钱江新城', 'Qianjiang', '上城区富春路'],
      ['西溪', 'Xixi', '西湖区紫金港路'],
    ],
  },
  {
    place: '广州',
    english: 'Guangzhou',
    setting: 'town',
    quarters: [
      ['西关', 'Xiguan', '荔湾区恩宁路'],
      ['珠江新城', 'Zhujiang', '天河区珠江西路'],
      ['沙面', 'Shamian', '荔湾区沙面大街'],
    ],
  },
  {
    place: '香港',
    english: 'Hong Kong',
    setting: 'town',
    quarters: [
      ['大澳', 'Tai O', '大屿山石仔埗街'],
      ['尖沙咀', 'Tsim Sha Tsui', '九龙梳士巴利道'],
      ['半山', 'Mid-Levels', '中西区坚尼地道'],
    ],
  },
  {
    place: '敦煌',
    english: 'Dunhuang',
    setting: 'town',
    hotels: 3,
    quarters: [
      ['鸣沙山', 'Mingsha', '月牙泉镇鸣山路'],
      ['沙州夜市', 'Shazhou', '阳关东路'],
      ['莫高', 'Mogao', '莫高镇文博路'],
    ],
  },
  {
    place: '阳朔',
    english: 'Yangshuo',
    setting: 'town',
    isHot: false,
    hotels: 1,
    quarters: [['遇龙河', 'Yulong River', '阳朔县十里画廊']],
  },
  {
    place: '曼谷',
    english: 'Bangkok',
    setting: 'town',
    quarters: [
      ['唐人街', 'Chinatown', '耀华力路'],
      ['素坤逸', 'Sukhumvit', '素坤逸路'],
      ['湄南河', 'Riverside', '石龙军路'],
    ],
  },
  {
    place: '清迈',
    english: 'Chiang Mai',
    setting: 'town',
    quarters: [
      ['塔佩门', 'Tha Phae', '古城塔佩路'],
      ['宁曼', 'Nimman', '宁曼路'],
      ['湄平河', 'Ping River', '河畔老街'],
    ],
  },
  {
    place: '苏梅岛',
    english: 'Koh Samui',
    setting: 'coast',
    hidesCode: true,
    quarters: [
      ['查汶', 'Chaweng', '查汶海滩路'],
      ['拉迈', 'Lamai', '拉迈环岛路'],
      ['波菩', 'Bophut', '渔人村海滨路'],
    ],
  },
  {
    place: '巴厘岛',
    english: 'Bali',
    setting: 'coast',
    quarters: [
      ['水明漾', 'Seminyak', '水明漾日落大道'],
      ['金巴兰', 'Jimbaran', '金巴兰湾渔港路'],
      ['乌布', 'Ubud', '乌布猴林路'],
    ],
  },
  {
    place: '岘港',
    english: 'Da Nang',
    setting: 'coast',
    quarters: [
      ['美溪', 'My Khe', '美溪海滩滨海路'],
      ['山茶', 'Son Tra', '山茶半岛黄沙路'],
    ],
  },
  {
    place: '京都',
    english: 'Kyoto',
    setting: 'town',
    quarters: [
      ['祇园', 'Gion', '东山区花见小路'],
      ['四条', 'Shijo', '下京区四条通'],
      ['岚山', 'Arashiyama', '右京区嵯峨野'],
    ],
  },
  {
    place: '甲米',
    english: 'Krabi',
    setting: 'coast',
    isHot: false,
    quarters: [
      ['奥南', 'Ao Nang', '奥南海滩路'],
      ['莱利', 'Railay', '莱利西海滩'],
    ],
  },
  { place: '考索', english: 'Khao Sok', setting: 'coast', isHot: false, hotels: 0, quarters: [] },
]

export const cities: City[] = told.map(({ place, ...city }, index) => {
  const { country, province, lat, lng } = places[place]
  const isDomestic = country === '中国'
  return {
    code: String(6001 + index),
    region: isDomestic ? HotelRegion.domestic : HotelRegion.international,
    name: place,
    within: isDomestic ? province : country,
    position: [lat, lng],
    hotels: 8,
    // A hundred ids for each city, and two hundred for the second one, which has more hotels.
    firstId: (index < 2 ? index : index + 1) * 100 + 1,
    isHot: true,
    ...city,
  }
})
