import { photo } from '../../base/picture.ts'
import type { PictureName } from '../../base/pictureNames.ts'
import type { ReviewSeed } from '../../review/index.ts'
import { authorAt, nth, vary } from '../vary.ts'
import { hotels } from './hotels.ts'

const texts: [score: number, content: string, pictures?: PictureName[]][] = [
  [
    5,
    '房间比照片上还宽敞，床垫软硬正好。前台有会说中文的同事，办入住只用了三分钟。',
    ['room-twin', 'lobby', 'room-bath-tub'],
  ],
  [4.5, '早餐很丰盛，现煮的面和水果都新鲜。九点以后人多，建议早一点下楼。', ['breakfast']],
  [5, '带爸妈住了三晚，提前备注了要低楼层，到店就安排好了。晚上很安静，老人睡得很好。'],
  [4, '位置方便，走几分钟就有吃饭的地方。隔音一般，介意的话选靠里的房间。'],
  [5, '傍晚在酒吧坐了两个小时，调酒师还送了一杯当季的特调。下次还住这里。', ['bar', 'cold-drinks']],
  [4.5, '航班晚点，凌晨两点才到，前台还给我们留了夜宵，很暖心。'],
  [5, '孩子看到上下铺就不肯走了，儿童拖鞋和牙刷都准备好了。', ['room-family']],
  [3.5, '整体还可以，就是空调声音有点大，反映以后第二天给换了房间。'],
  [5, '打扫得非常干净，每天补两瓶水和一盘水果。退房后还能免费寄存行李。'],
  [4.5, '水疗值得一试，住客有折扣。健身房不大，器械倒是很新。', ['spa', 'gym']],
  [5, '纪念日入住，房间里摆了花和手写的卡片，细节满分。'],
  [4, '这个价钱没什么可挑的。热水来得快，网速也够开视频会议。'],
  [5, '管家推荐的几家小馆子都很好吃，还帮我们叫好了去机场的车。'],
]

const byOthers = (): ReviewSeed[] =>
  hotels.flatMap(({ id, stars, seededReviews }) =>
    Array.from({ length: seededReviews }, (_, place) => {
      const [score, content, pictures = []] = nth(texts, id - 1 + place)
      return {
        product_id: id,
        user_id: authorAt(id + place * 5),
        score: Math.min(5, score + (vary(id + place, 'favour', 5) < stars - 1 ? 0.5 : 0)),
        content,
        assets: pictures.map(photo),
        daysAgo: 2 + place * 9 + vary(id + place, 'age', 8),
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
