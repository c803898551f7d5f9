/*
 * Turns a compact table of rows into the transfer rides that the backend starts with. A row names
 * a terminal and a car, and the mapping looks up the tab, the address and the car classes by those
 * keys, so these are written once for all rows. The ids, the choice of cover and the services
 * follow from a row's position, which makes the order of the rows part of the data.
 */
import { ProductType } from '../../../../src/service/model/kinds.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { nth } from '../../../base/seededRandom.ts'
import type { OptionPlan, Ride } from './plan.ts'

/** The options that say which way a line goes. */
export const [PICK_UP, DROP_OFF] = ['接机', '送机']
/**
 * Used in place of the airport words when the terminal is a pier.
 */
export const [FROM_PIER, TO_PIER] = ['码头接', '送码头']

/**
 * The key also becomes the ride's place. A terminal whose text contains the word for pier gets the
 * pier directions, so that word decides more than what is shown.
 */
const terminals = {
  普吉: { tab: '普吉岛', terminal: '普吉国际机场 国际航站楼' },
  甲米: { tab: '甲米苏梅', terminal: '甲米国际机场 1 号航站楼' },
  苏梅: { tab: '甲米苏梅', terminal: '苏梅机场 到达大厅' },
  曼谷: { tab: '曼谷清迈', terminal: '曼谷素万那普机场 3 号门' },
  清迈: { tab: '曼谷清迈', terminal: '清迈国际机场 国际到达厅' },
  拉萨达: { tab: '码头接送', terminal: '普吉拉萨达码头 候船厅' },
  查龙: { tab: '码头接送', terminal: '普吉查龙码头 灯塔入口' },
}

/**
 * Seven terminals share four tabs. The set drops the repeats and keeps the order of first
 * appearance.
 */
export const transferTabs = [...new Set(Object.values(terminals).map(({ tab }) => tab))]

/**
 * Each key is both a kind of car and the name of its picture. Checking with satisfies keeps the
 * exact keys, so a row can only name a car that has classes here.
 */
const fleets = {
  'car-saloon': [
    ['舒适轿车', 0],
    ['豪华轿车', 60],
  ],
  'car-seven-seat': [
    ['七座商务车', 0],
    ['航空座椅商务车', 70],
  ],
  'car-off-road': [
    ['五座越野车', 0],
    ['七座越野车', 40],
  ],
  'car-minibus': [
    ['九座小巴', 0],
    ['十三座中巴', 55],
  ],
  'car-island-taxi': [['敞篷双条车', 0]],
  'car-coach': [['拼车大巴', 0]],
} satisfies Partial<Record<PictureName, OptionPlan[]>>

const SEAT = ['按人计价', '每位乘客一个座位，含油费、过路费和停车费'] as const

const services = [
  ['举牌等候', '司机在出口举姓名牌，帮忙搬行李'],
  ['延误免费等', '跟踪航班和船班，晚点 90 分钟内不加价'],
  ['中文客服', '用车当天 24 小时在线'],
  ['儿童座椅', '下单时备注，免费提供一个'],
] as const

type Row = [
  from: keyof typeof terminals,
  name: string,
  car: keyof typeof fleets,
  view: PictureName,
  price: number | null,
  minutes: number,
]

/**
 * Row 1 becomes id 1, and orders and tests refer to transfers 1 and 2. Append new rows, and stay
 * at 100 or fewer, because ferry ids begin at 101. A null price stands for a ride that isn't
 * quoted yet.
 */
const rows: Row[] = [
  ['普吉', '普吉机场至卡塔海滩接送机，七座商务车举牌等候', 'car-seven-seat', 'surf-beach-boards', 66.5, 70],
  ['普吉', '芭东至普吉机场接送机，舒适轿车准时到酒店', 'car-saloon', 'plane-window-clouds', 45, 55],
  ['拉萨达', '拉萨达码头接送，赶皮皮岛的早班船', 'car-island-taxi', 'island-ferry', 38, 40],
  ['普吉', '普吉机场至卡伦海滩，宽敞小巴按座位计价', 'car-minibus', 'beach-from-above', 98, 65],
  ['甲米', '甲米机场至奥南海滩接送机', 'car-off-road', 'emerald-bay-longtail', 72, 35],
  ['普吉', '普吉机场至芭东拼车大巴，每小时一班', 'car-coach', 'sunset-palm-swing', 22, 90],
  ['曼谷', '曼谷机场至市区酒店，深夜航班不加价', 'car-saloon', 'city-tower', 108, 45],
  ['普吉', '普吉机场至普吉老街接送机', 'car-off-road', 'flower-street-after-rain', 58, 45],
  ['清迈', '清迈机场至古城，一刻钟到客栈', 'car-island-taxi', 'golden-temple-hill', 26, 15],
  ['普吉', '普吉机场至邦涛度假区，七座商务车', 'car-seven-seat', 'garden-lodge', 62, 30],
  ['查龙', '查龙码头接送，出海当天往返酒店', 'car-minibus', 'catamaran', 48, 25],
  ['苏梅', '苏梅机场至查汶海滩接送机', 'car-saloon', 'lagoon-stilt-huts', 55, 15],
  ['普吉', '普吉机场至拉威和奈汉，直达岛的最南端', 'car-off-road', 'lighthouse-cape', 88, 80],
  ['曼谷', '曼谷机场至芭提雅，七座商务车直达', 'car-seven-seat', 'hotel-outside-resort-day', 268, 100],
  ['普吉', '普吉机场至卡马拉悬崖酒店区', 'car-saloon', 'cliff-pool-parasol', 60, 40],
  ['普吉', '普吉机场至考拉，去斯米兰先住一晚', 'car-minibus', 'jungle-waterfall', 168, 80],
  ['甲米', '甲米机场至兰塔岛，含汽车轮渡', 'car-minibus', 'stilt-villas', 238, 120],
  ['普吉', '普吉机场至迈考海滩，十分钟就到', 'car-island-taxi', 'beach-villa', 30, 10],
  ['清迈', '清迈机场至湄林山间酒店', 'car-off-road', 'tea-hills-mist', 96, 50],
  ['拉萨达', '芭东至拉萨达码头接送，拼车大巴', 'car-coach', 'big-ferry', 18, 55],
  ['普吉', '普吉机场至攀瓦角接送机', 'car-saloon', 'sea-view-room', 78, 65],
  ['曼谷', '曼谷机场至安帕瓦水上市场', 'car-minibus', 'floating-market-boats', 298, 110],
  ['苏梅', '苏梅机场至拉迈海滩，七座商务车', 'car-seven-seat', 'infinity-pool', 82, 30],
  ['普吉', '普吉机场至甲米跨府直达车', 'car-off-road', 'sea-cave-longtail', 328, 150],
  ['普吉', '普吉机场至攀牙湾，婚礼和团队包车', 'car-coach', 'mangrove-kayaks', null, 60],
  ['清迈', '清迈机场至拜县，山路交给老司机', 'car-minibus', 'rice-terraces-morning', 358, 180],
]

export const transfers: Ride[] = rows.map(([from, name, car, view, price, minutes], place) => {
  const { tab, terminal } = terminals[from]
  const [there, back] = terminal.includes('码头') ? [FROM_PIER, TO_PIER] : [PICK_UP, DROP_OFF]
  // Only these two cars offer a choice of make. The others get an empty third group, which isn't
  // offered.
  const hasMakes = car === 'car-seven-seat' || car === 'car-saloon'
  // The cars look much alike, so they take turns with the places. Cut to a cover, the open taxi looks like a stall.
  const showsCar = place % 2 === 0 && car !== 'car-island-taxi'
  // The car and the view swap places, and the airport hall stays third. The page text shows the
  // second picture, so it gets whichever of the two isn't the cover. The seat service comes first,
  // followed by two neighbours from the list of four, which nth picks since the place runs far
  // past its end.
  return {
    id: place + 1,
    type: ProductType.transfer,
    name,
    tab,
    terminal,
    place: from,
    pictures: showsCar ? [car, view, 'airport-hall'] : [view, car, 'airport-hall'],
    price,
    groups: [
      fleets[car],
      [
        [there, 0],
        [back, 0],
      ],
      hasMakes
        ? [
            ['不限品牌', 0],
            ['德系车', 30],
          ]
        : [],
    ],
    services: [SEAT, nth(services, place), nth(services, place + 1)],
    highlight: `车程约 ${minutes} 分钟。司机持当地营运执照，前一天会把车牌和电话发给你，车上备有瓶装水。`,
  }
})
