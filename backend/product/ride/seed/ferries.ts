/*
 * Supplies the fourteen ferry rides that the backend starts with, as plain data. Each plan is
 * written without an id and a type, which the mapping at the end adds, the id from the plan's
 * position. Services that several rides share are named pairs, and the tab names are constants
 * used both by the plans and by the exported tab list, so the two can't drift apart. Orders, tests
 * and the off-sale constant refer to rides by their numbers, so the order of the plans matters as
 * much as their content.
 */
import { ProductType } from '../../../../src/service/model/kinds.ts'
import type { Ride } from './plan.ts'

/**
 * The const assertion keeps this a pair. As a plain string array it wouldn't fit the name and
 * detail that a ride's services require.
 */
const CREW = ['中文船员', '全程中文讲解，出发前一天联系确认'] as const
const PICK_UP = ['酒店接送', '芭东、卡伦、卡塔区域免费往返码头'] as const
const GEAR = ['浮潜装备', '面镜、呼吸管和救生衣，咬嘴一次性'] as const
const INSURED = ['含保险', '每位乘客一份海上意外险'] as const
/**
 * A price is for one place, which is why the seeded orders multiply it by the number of members.
 */
const SEAT = ['按人计价', '每位乘客一个座位，不满员也准时开船'] as const
/**
 * The four crossings list this first, where the other ten rides list SEAT.
 */
const VOUCHER = ['电子票', '凭确认单在码头柜台登船，无需打印'] as const
const LUGGAGE = ['免费行李', '每人一件 28 寸以内的行李箱'] as const
const DINNER = ['船上用餐', '泰式简餐、时令水果和冰饮'] as const

/**
 * The crossing name is repeated as a literal in rankings.ts, which splits the ferry lists by it,
 * so the two have to change together.
 */
const [CHARTER, CROSSING, SAILING] = ['快艇出海', '渡轮船票', '帆船游艇']

/**
 * The order here is the order of the exported tabs.
 */
export const ferryTabs = [CHARTER, CROSSING, SAILING]

/**
 * Add new plans at the end, because inserting one shifts the ids of all that follow. In each group
 * the first option adds 0, so the plainest choice costs exactly the price. For the first ride, the
 * boat with three engines, the full day and the second fleet come to 420 + 160 + 240 + 60 = 880.
 * An empty first group keeps the packages in second place. The names in a clash must repeat option
 * names of the same ride letter for letter, since their type is only string and the compiler won't
 * notice a slip.
 */
const plans: Omit<Ride, 'id' | 'type'>[] = [
  {
    name: '查龙码头快艇出海，珊瑚岛和皇帝岛想停多久停多久',
    tab: CHARTER,
    place: '普吉岛',
    pictures: ['speedboat', 'beach-from-above', 'coral-garden-turtle', 'fruit-plate'],
    price: 420,
    groups: [
      [
        ['双引擎快艇', 0],
        ['三引擎快艇', 160],
        ['豪华快艇', 380],
      ],
      [
        ['半日 4 小时', 0],
        ['全天 8 小时', 240],
      ],
      [
        ['蓝鳍船队', 0],
        ['安达曼之星', 60],
      ],
    ],
    clash: ['豪华快艇', '半日 4 小时'],
    services: [SEAT, CREW, PICK_UP, GEAR],
    highlight:
      '每船最多十二位客人，按人计价。避开旅行团的钟点，先去皇帝岛的白沙湾，再到珊瑚岛看鱼，喜欢哪里就多停一会儿。',
  },
  {
    name: '甲米长尾船半日，四座小岛慢慢逛',
    tab: CHARTER,
    place: '甲米',
    pictures: ['long-tail-boat', 'emerald-bay-longtail', 'sea-cave-longtail'],
    price: 138,
    groups: [
      [
        ['传统长尾船', 0],
        ['软座遮阳长尾船', 50],
      ],
      [
        ['上午出发', 0],
        ['日落场', 30],
      ],
    ],
    services: [SEAT, GEAR, INSURED],
    highlight: '一家人包船也坐得下的老木船，吃水浅，能一直开到沙滩上。退潮时可以从一座岛走到另一座岛。',
  },
  {
    name: '普吉岛至皮皮岛渡轮船票，每天三班',
    tab: CROSSING,
    place: '皮皮岛',
    pictures: ['big-ferry', 'island-ferry', 'twin-bay-viewpoint'],
    video: 'ferry-crossing',
    price: 88,
    groups: [
      [
        ['普通舱', 0],
        ['观景舱', 35],
        ['头等舱', 80],
      ],
      [
        ['08:30 开船', 0],
        ['11:00 开船', 0],
        ['15:00 开船', 10],
      ],
    ],
    clash: ['头等舱', '15:00 开船'],
    services: [VOUCHER, LUGGAGE, INSURED],
    highlight: '两小时横渡安达曼海，大船平稳，不容易晕。靠岸前会绕小皮皮岛半圈，记得到甲板右侧去。',
  },
  {
    name: '神仙半岛落日游艇，甲板上的晚餐',
    tab: SAILING,
    place: '普吉岛',
    pictures: ['yacht', 'lighthouse-cape', 'grilled-fish', 'cold-drinks'],
    video: 'golden-bay',
    price: 560,
    groups: [
      [
        ['42 英尺', 0],
        ['58 英尺', 320],
      ],
      [
        ['落日巡航', 0],
        ['落日巡航加晚餐', 150],
      ],
    ],
    services: [SEAT, CREW, DINNER, PICK_UP],
    highlight: '包船也好，拼船也好，下午四点起锚，在灯塔下面等太阳落海。岸上的观景台挤满了人，你们只听得到水声。',
  },
  {
    name: '皇帝岛双体帆船一日，躺在网床上出海',
    tab: SAILING,
    place: '皇帝岛',
    pictures: ['catamaran', 'coral-garden-turtle', 'mango-sticky-rice'],
    price: 329,
    groups: [
      [],
      [
        ['浮潜一日', 0],
        ['浮潜加海钓', 70],
        ['浮潜加体验深潜', 260],
      ],
    ],
    services: [SEAT, GEAR, DINNER, INSURED],
    highlight: '两个船身，比快艇稳得多，带老人和孩子也放心。顺风时关掉引擎升帆，运气好能遇到海豚。',
  },
  {
    name: '红帆木船夜航，从海上看普吉的灯火',
    tab: SAILING,
    place: '普吉岛',
    pictures: ['wooden-junk', 'night-harbour-junk', 'prawn-soup-table'],
    price: 268,
    groups: [
      [
        ['主甲板', 0],
        ['船尾雅座', 90],
      ],
    ],
    services: [SEAT, DINNER, PICK_UP],
    highlight: '一条柚木老帆船，天黑以后沿着海岸慢慢走两个半小时，船上有现做的冬阴功。',
  },
  {
    name: '斯米兰群岛快艇出海，赶在人潮之前上岛',
    tab: CHARTER,
    place: '斯米兰',
    pictures: ['beach-from-above', 'speedboat', 'coral-garden-turtle'],
    price: 880,
    groups: [
      [
        ['三引擎快艇', 0],
        ['双体快艇', 260],
      ],
      [['四岛全天', 0]],
      [
        ['蓝鳍船队', 0],
        ['海风号', 40],
      ],
    ],
    services: [SEAT, CREW, GEAR, DINNER, INSURED],
    highlight: '六点半离港，比班船早一个小时到风帆石。两处浮潜点，常有海龟游到船边。',
  },
  {
    name: '皮皮岛至兰塔岛渡轮船票，一小时直达',
    tab: CROSSING,
    place: '兰塔岛',
    pictures: ['island-ferry', 'big-ferry', 'sunset-palm-swing'],
    price: 76.5,
    groups: [
      [['普通舱', 0]],
      [
        ['单程', 0],
        ['往返', 62],
      ],
    ],
    services: [VOUCHER, LUGGAGE],
    highlight: '从通赛码头出发，中午前就能坐在兰塔岛的长滩上。返程票三十天内任选一班。',
  },
  {
    name: '攀牙湾长尾船小团，钻海蚀洞看红树林',
    tab: CHARTER,
    place: '攀牙湾',
    pictures: ['sea-cave-longtail', 'mangrove-kayaks', 'long-tail-boat'],
    price: 218,
    groups: [
      [['传统长尾船', 0]],
      [
        ['海蚀洞半日', 0],
        ['加皮划艇全天', 120],
      ],
    ],
    services: [SEAT, CREW, INSURED],
    highlight: '船夫在水上村长大，知道每个洞几点退潮。大船进不去的潟湖，我们都进得去。',
  },
  {
    name: '珊瑚岛往返快艇船票，十五分钟上岛',
    tab: CROSSING,
    place: '珊瑚岛',
    pictures: ['coral-garden-turtle', 'speedboat', 'surf-beach-boards'],
    price: 99,
    groups: [
      [],
      [
        ['仅往返船票', 0],
        ['船票加午餐', 45],
      ],
    ],
    services: [VOUCHER, GEAR],
    highlight: '整点发船，回程不限班次。睡到自然醒再出门，也来得及下两次水。',
  },
  {
    name: '小皮皮岛清晨快船，抢先到翡翠潟湖',
    tab: CHARTER,
    place: '皮皮岛',
    pictures: ['emerald-bay-longtail', 'twin-bay-viewpoint', 'long-tail-boat'],
    price: 186,
    groups: [
      [
        ['传统长尾船', 0],
        ['双引擎快艇', 300],
      ],
      [
        ['3 小时', 0],
        ['6 小时', 110],
      ],
    ],
    services: [SEAT, GEAR, INSURED],
    highlight: '住在皮皮岛的人才赶得上的一班：七点的潟湖没有别的船，水面平得像玻璃。',
  },
  {
    name: '瑶亚岛慢船船票，和岛民一起过海',
    tab: CROSSING,
    place: '瑶亚岛',
    pictures: ['lagoon-stilt-huts', 'island-ferry'],
    price: 42,
    groups: [
      [
        ['木制班船', 0],
        ['快船', 28],
      ],
    ],
    services: [VOUCHER, LUGGAGE],
    highlight: '船上载着摩托车、椰子和放学的孩子。五十分钟，到一座还没有红绿灯的岛。',
  },
  {
    name: '安达曼海三日帆船，夜航看星星',
    tab: SAILING,
    place: '普吉岛',
    pictures: ['catamaran', 'camp-under-stars', 'yacht'],
    price: null,
    groups: [
      [
        ['标准舱', 0],
        ['船主舱', 0],
      ],
    ],
    services: [SEAT, CREW, DINNER, GEAR],
    highlight: '新航季的航线还在敲定，价格公布后即可预订。',
  },
  {
    name: '蛋岛玻璃底船半日',
    tab: CHARTER,
    place: '普吉岛',
    pictures: ['speedboat', 'coral-garden-turtle'],
    price: 158,
    groups: [[['玻璃底船', 0]]],
    services: [SEAT, INSURED],
    highlight: '不下水也能看珊瑚。',
  },
]

/**
 * The first plan gets 101 and the seventh 107. Starting above 100 keeps the ids apart from those
 * of the transfers, which count from 1. The last plan, at place 13, becomes 114, the number of the
 * constant below.
 */
export const ferries: Ride[] = plans.map((plan, place) => ({ ...plan, id: 101 + place, type: ProductType.ferry }))

/** This ferry isn't on sale until the staff changes that. */
export const OFF_LINE_FERRY = 114
