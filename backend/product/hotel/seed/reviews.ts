import { photo } from '../../../base/picture.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { authorAt, nth, seededRandom } from '../../../base/seededRandom.ts'
import type { ReviewSeed } from '../../../personal/review/index.ts'
import { hotels } from './hotels.ts'

type Text = [score: number, content: string, pictures?: PictureName[]]

/** More than a hotel has reviews, so that none repeats on its page. */
const texts: Text[] = [
  [
    5,
    '房间比照片上还宽敞，床垫软硬正好。前台有会说中文的同事，办入住只用了三分钟。',
    ['room-twin', 'lobby', 'room-bath-tub'],
  ],
  [4.5, '早餐很丰盛，现煮的面和水果都新鲜。九点以后人多，建议早一点下楼。', ['breakfast']],
  [5, '带爸妈住了三晚，提前备注了要低楼层，到店就安排好了。晚上很安静，老人睡得很好。'],
  [4, '位置方便，走几分钟就有吃饭的地方。隔音一般，介意的话选靠里的房间。'],
  [5, '提前一天问能不能早点入住，十一点到就拿到了房卡。'],
  [4.5, '航班晚点，凌晨两点才到，前台还给我们留了夜宵，很暖心。'],
  [5, '孩子看到上下铺就不肯走了，儿童拖鞋和牙刷都准备好了。', ['room-family']],
  [3.5, '整体还可以，就是空调声音有点大，反映以后第二天给换了房间。'],
  [5, '打扫得非常干净，每天补两瓶水和一盘水果。退房后还能免费寄存行李。'],
  [4, '房间不算大，收纳倒是做得好，两个大箱子都能摊开。', ['room-double']],
  [4.5, '下雨天前台主动借伞，还帮忙把湿鞋子烘干了。'],
  [4, '这个价钱没什么可挑的。热水来得快，网速也够开视频会议。'],
  [5, '第二次来了，还是同一位阿姨打扫，记得我们要多一个枕头。'],
  [3.5, '窗外在修路，早上八点就有声音。房间本身没问题，前台送了耳塞。'],
  [4.5, '浴室水压很足，毛巾也软。要是多一个挂衣服的地方就更好了。', ['room-bath-tub']],
  [4, '楼下就是便利店，买水买早餐都方便。停车位不多，晚上要早点回来。'],
  [5, '退房时落了充电器，当天就寄回来了，运费也没要。'],
  [4.5, '上楼要刷房卡，走廊灯很亮，一个人住也放心。'],
  [4, '床头有插座，灯光能调暗，晚上看书很舒服。枕头偏高，可以打电话换。'],
]

/** Reviews that praise what only the larger hotels have. */
const textsOnLuxury: Text[] = [
  [5, '傍晚在酒吧坐了两个小时，调酒师还送了一杯当季的特调。下次还住这里。', ['bar', 'cold-drinks']],
  [4.5, '水疗值得一试，住客有折扣。健身房不大，器械倒是很新。', ['spa', 'gym']],
  [5, '纪念日入住，房间里摆了花和手写的卡片，细节满分。'],
  [5, '管家推荐的几家小馆子都很好吃，还帮我们叫好了去机场的车。'],
  [4.5, '大堂的下午茶可以坐一坐，点心是当天做的，不甜。', ['lobby']],
]

const byOthers = (): ReviewSeed[] =>
  hotels.flatMap(({ id, stars, seededReviews }) =>
    Array.from({ length: seededReviews }, (_, place) => {
      const [score, content, pictures = []] = nth(stars > 3 ? [...texts, ...textsOnLuxury] : texts, id - 1 + place)
      return {
        product_id: id,
        user_id: authorAt(id + place * 5),
        score: Math.min(5, score + (seededRandom(id + place, 'favour', 5) < stars - 1 ? 0.5 : 0)),
        content,
        assets: pictures.map(photo),
        daysAgo: 2 + place * 9 + seededRandom(id + place, 'age', 8),
      }
    }),
  )

export const hotelReviews = (): ReviewSeed[] => [
  ...byOthers(),
  {
    product_id: 103,
    user_id: 1,
    score: 4.5,
    content: '出差顺便带一诺住了两晚，房间安静，早餐的现煮抄手她连吃了两天。',
    assets: [photo('room-family'), photo('breakfast')],
    daysAgo: 52,
  },
]
