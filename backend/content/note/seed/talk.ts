import { authorAt, nth, seededRandom } from '../../../base/seededRandom.ts'

/** A comment and its replies. A reply may name an earlier one by index. */
export interface Talk {
  readonly author: number
  readonly text: string
  readonly replies?: readonly (readonly [author: number, text: string, answers?: number])[]
}

const remarks = [
  '也太好看了，已经加进清单',
  '请问带四岁的孩子去方便吗？',
  '上个月刚去过，和你说的一模一样',
  '收藏了，等年假批下来就出发',
  '十二月去天气怎么样呀',
  '看完立刻去查了机票',
  '写得好细，省了我一晚上做功课',
  '一个人去的话安全吗',
  '需要提前多久订？',
  '这个颜色看得人心里都静下来了',
  '转给我妈了，她说她也要去',
  '人均大概多少呢',
  '去年赶上下雨，今年想再试一次',
  '用什么拍的？好通透',
  '上班的时候不该点开的',
  '跟着你的路线走了一遍，没有踩雷',
  '不会英语能玩得转吗',
  '已经是第三遍看了',
  '工作日去人会少很多，亲测',
  '谢谢分享，下周就出发',
  '蹲一个住宿推荐',
  '适合带老人吗，走路多不多',
  '想念那里的风了',
]

/** For a note with more comments than there are `remarks`. Each further one is a beginning and an end; no pair comes twice. */
const beginnings = [
  '码住了',
  '存下来了',
  '先收藏',
  '太实用了',
  '看饿了',
  '转给同事了',
  '谢谢整理',
  '这也太全了',
  '终于等到了',
  '已经截图',
  '写得真细',
  '关注你了',
]
const ends = [
  '下个月去正好用得上',
  '就缺这样一张图',
  '周末就去试试',
  '等我回来交作业',
  '一家都不想错过',
  '下次约上朋友一起',
  '希望去的时候都还开着',
  '求一份咖啡馆的',
  '先从第一家吃起',
  '回国前一定要去',
  '带孩子去也合适吧',
  '这次不用再乱找了',
  '请继续更新',
]

/** The first account has blocked him. */
const BLOCKED = 906

const underMangoMap: readonly Talk[] = [
  {
    author: 6,
    text: '绿色推车我作证，去晚了真的只剩椰浆',
    replies: [
      [9, '哈哈哈我扑空过两次'],
      [3, '几点去比较保险？'],
      [6, '四点以前，周一不出摊', 1],
      [13, '旁边的咖啡也不错，可以端过去配着吃'],
      [11, '有座位吗，带着两个老人'],
      [9, '没有，带老人去第三家更舒服', 4],
      [11, '好嘞，谢谢', 5],
    ],
  },
  { author: BLOCKED, text: '不就是芒果加米饭吗，能有多大区别' },
  { author: 1, text: '婆婆那家的炒绿豆是灵魂', replies: [[9, '懂的人来了']] },
]

const underFlowerStreet: readonly Talk[] = [
  {
    author: 13,
    text: '这家花店隔壁就是我常去的咖啡馆',
    replies: [
      [3, '下次去找你喝一杯'],
      [13, '随时来，周三的拉花最好看', 0],
    ],
  },
  { author: 7, text: '雨后的老城真的会发光' },
  { author: 11, text: '请问推婴儿车好走吗？', replies: [[3, '骑楼下面有台阶，走马路边更顺']] },
]

const underSnorkelling: readonly Talk[] = [
  { author: 1, text: '呼吸管总是进水，是我咬得不对吗', replies: [[3, '咬嘴选小一号就不漏了']] },
]

const written: Record<'note' | 'guide', Partial<Record<number, { talks: readonly Talk[]; more?: number }>>> = {
  note: { 2: { talks: underFlowerStreet, more: 2 }, 8: { talks: underMangoMap, more: 125 } },
  guide: { 2: { talks: underSnorkelling } },
}

/** The comments under a note or a guide, the newest first. One without likes has no comments either. */
export function talksUnder(kind: 'note' | 'guide', { id, likes }: { id: number; likes: number }): Talk[] {
  if (likes === 0) return []
  const { talks = [], more = seededRandom(id, kind, 9) + (likes > 5000 ? 6 : 0) } = written[kind][id] ?? {}
  // Otherwise a guide and a note with the same id would have the same comments.
  const shift = kind === 'guide' ? 7 : 0
  const others = Array.from({ length: more }, (_, place) => ({
    author: authorAt(id + shift + place * 5),
    text:
      place < remarks.length ? nth(remarks, id * 3 + shift + place) : `${nth(beginnings, place)}，${nth(ends, place)}`,
  }))
  return [...talks, ...others]
}
