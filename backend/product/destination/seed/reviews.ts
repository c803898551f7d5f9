import { photo } from '../../../base/picture.ts'
import { authorAt, nth, seededRandom } from '../../../base/seededRandom.ts'
import type { ReviewSeed } from '../../../personal/review/index.ts'
import { type Area, areas } from './areas.ts'

const remarks = [
  '带着爸妈去的，节奏放慢一点，每天只安排一件事，大家都很开心。',
  '比照片里还好看。建议避开节假日，早上九点以前几乎没有人。',
  '吃得比预想的好，跟着本地人排队基本不会错。',
  '待了四天还觉得短，下次想住到安静一点的那一头去。',
  '当地人很和气，问路的时候直接把我们带到了门口。',
  '旺季住宿涨得厉害，提前一个月订能省不少。别的没什么可挑的。',
  '一个人去的，很安全，路上还认识了两个同路的朋友。',
  '赶上一场雨，躲了半小时，雨后的天空反而是这趟最好看的。',
  '交通要提前查好，我们临时叫车等了很久。风景没得说。',
  '孩子回来以后画了一整本画，天天问什么时候再去。',
  '傍晚一定要留出来，什么都别安排，找个地方坐着看天变颜色。',
  '带点现金，小店不一定能扫码。鞋要穿舒服的，每天两万步。',
  '结婚纪念日去的，随手一拍都能当壁纸。',
  '第一次自由行就选了这里，比想象中简单，走到哪算哪。',
  '早市一定要去，六点就热闹了，水果甜得不像话。',
  '坐公交转了一整天，才花了一顿早饭的钱。',
  '风大，帽子飞走两次，晚上记得带件外套。',
  '小店老板每天画一张地图给我们，照着走就对了。',
  '本来计划两天，硬是改签多留了三天。',
  '拍照不用挑角度，倒是要记得放下手机看看。',
  '门票可以提前在手机上买，现场排队的人能绕两圈。',
  '陪外婆去的，她说这趟值了。',
  '人多的地方转一个弯就安静了，别只跟着路牌走。',
  '第三次来，还是能发现没走过的路。',
]

const exchanges = [
  ['请问玩几天比较合适？', '不赶的话四五天，两天也能看个大概。'],
  ['带老人去会不会太累？', '我们就是带老人去的，包了车就还好。'],
  ['收藏了，下个月就去。', '玩得开心，回来也写一篇！'],
] as const

const SCORES = [5, 4.5, 5, 4, 5, 4.5, 4, 5, 3.5]
const MOST_VISITED = Math.max(...areas.map(({ visitors }) => visitors))

/** The most visited one has more reviews than a page holds. */
function countOf({ id, praise, visitors }: Area): number {
  if (!praise) return 0
  return visitors === MOST_VISITED ? 24 : 2 + seededRandom(id, 'reviews', 6)
}

function reviewsOn(area: Area): ReviewSeed[] {
  const { id, praise = '', pictures } = area
  // No picture stands in two reviews.
  const shownBy = [pictures.slice(1, 4), [], pictures.slice(4, 6)]
  return Array.from({ length: countOf(area) }, (_, place) => {
    const user_id = place === 4 ? 1 : authorAt(id * 5 + place * 7)
    const [question, answer] = nth(exchanges, id + place)
    const asked = { user_id: authorAt(user_id + 3), content: question }
    return {
      product_id: id,
      user_id,
      anonymous: place % 6 === 1,
      score: place ? nth(SCORES, id + place) : 5,
      content: place ? nth(remarks, id * 3 + place) : praise,
      assets: (shownBy[place] ?? []).map(photo),
      daysAgo: 1 + (id % 3) + place * 5,
      likes: seededRandom(id + place * 200, 'likes', 60),
      replies: [asked, { user_id, content: answer, ref: asked }].slice(0, nth([2, 0, 1], place)),
    }
  })
}

export const seededAreaReviews = (): ReviewSeed[] => areas.flatMap(reviewsOn)
