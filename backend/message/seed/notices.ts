import {
  MessageCategory as Category,
  ProductType,
  ReportNotice,
  ReportState,
} from '../../../src/service/model/kinds.ts'
import { fans } from '../../base/crowd/fans.ts'
import { picture } from '../../base/picture.ts'
import type { PictureName } from '../../base/pictureNames.ts'
import { HOUR, moment, now } from '../../base/time.ts'
import { stray } from '../../base/vary.ts'
import { comments, type Kind } from '../../note/reactions.ts'
import { orderNotice, stageWords } from '../../order/notices.ts'
import { seededOrders } from '../../order/store.ts'
import { type ReviewedKind, replies, reviews } from '../../review/index.ts'
import { ageOf } from '../../wallet/seed/wallet.ts'
import { type Message, paragraphs, type Wording } from '../notify.ts'
import { type Reaction, wordingOf } from '../reactions.ts'

/**
 * Its age in hours, and what it says. Whole hours are rough: nobody writes on the hour. That of a comment is as old as
 * the comment, and names its moment.
 */
type Seed = readonly [age: number | string, wording: Wording]

/** Older ones have been read. */
const UNREAD_FOR = 30
/** No note has this id any more. */
const DELETED_NOTE = 99

const image = (name: PictureName, height?: number) => `<p><img src="${picture(name, height)}"></p>`
const link = (page: string, words: string) => `<p><a href="${page}">${words}</a></p>`

const by = (actor_id: number, subject: Reaction['subject'], tid: number, more: Partial<Reaction> = {}) =>
  wordingOf({ actor_id, subject, tid, ...more })

type Product = Exclude<ReviewedKind, 'destination'>

/** To the first account's review of that kind. */
function onReview(actor_id: number, kind: Product, words: Partial<Reaction> = {}) {
  const review = reviews.first({ kind, user_id: 1 })
  return by(actor_id, kind, review?.product_id ?? 1, { onComment: true, content_id: review?.id, ...words })
}

/** The first reply under that review; where none can stand, what was said and how many hours ago. */
function replyOn(kind: Product, hours = 0, actor_id = 1, said = ''): Seed {
  const review = reviews.first({ kind, user_id: 1 })
  const reply = replies.first({ review_id: review?.id })
  const words = { content: reply?.content ?? said, o_content: review?.content }
  return [reply?.created_at ?? hours, onReview(reply?.user_id ?? actor_id, kind, words)]
}

/** What stands under a note or guide: a comment to its author, or a reply to that of the comment. */
function commentOn(kind: Kind, item_id: number, content: string): Seed {
  const comment = comments.first({ kind, item_id, content })
  if (!comment) throw new Error(`Nobody has said "${content}"`)
  const answered = comments.find(comment.parent_id)
  const words = answered ? { content, onComment: true, o_content: answered.content } : { content }
  return [comment.created_at, by(comment.user_id, kind, item_id, words)]
}

const likes = (): Seed[] => [
  [0.2, by(2, 'note', 19)],
  [3, by(4, 'note', 23)],
  [7, onReview(9, 'ferry')],
  [20, onReview(11, 'transfer')],
  [41, onReview(6, 'tour')],
  [55, onReview(12, 'hotel')],
  [70, by(13, 'guide', 2, { onComment: true })],
  [82, by(10, 'note', DELETED_NOTE)],
  [96, onReview(8, 'goods')],
  [110, onReview(7, 'visa')],
  [120, by(5, 'flight', 1, { onComment: true })],
  [130, by(1, 'note', 19)],
  ...fans.slice(0, 14).map(({ id }, place): Seed => [140 + place * 6, by(id, 'note', place % 3 ? 19 : 23)]),
]

const saidToUser = (): Seed[] => [
  commentOn('note', 19, '人均大概多少呢'),
  commentOn('note', 23, '也太好看了，已经加进清单'),
  commentOn('note', 8, '懂的人来了'),
  commentOn('guide', 2, '咬嘴选小一号就不漏了'),
  replyOn('ferry'),
  replyOn('transfer'),
  replyOn('goods'),
  replyOn('visa'),
  replyOn('tour', 120, 11, '台阶大概有多少级？想带爸妈去'),
  replyOn('hotel', 150, 12, '亲子房要提前多久订？'),
  [260, by(10, 'note', DELETED_NOTE, { content: '这家店现在还开着吗？' })],
]

const kept = (): Seed[] => [
  [25, by(3, 'note', 23)],
  [60, by(2, 'note', 19)],
  [100, by(4, 'note', 23)],
  [170, by(9, 'note', 19)],
]

const activity = (title: string, summary: string, body: string): Wording => ({
  title,
  desc: paragraphs(summary),
  content: paragraphs(summary) + body,
})

const activities = (): Seed[] => [
  [
    26,
    activity(
      '水灯节早鸟开抢',
      '清迈水灯节夜游开放预订，前 100 位送天灯一盏。',
      image('sky-lantern-river', 450) +
        paragraphs('傍晚在河边集合，先放水灯，再等满天的灯一起升空。') +
        image('night-market-tents', 450) +
        link('/packageInfo?9', '去看看水灯节夜游'),
    ),
  ],
  [
    120,
    activity(
      '海景房连住有礼',
      '普吉岛海景酒店连住两晚，先领券再下单。',
      image('banner-villa-night') + link('/me/coupon', '去领券中心') + link('/home/hotel', '去挑酒店'),
    ),
  ],
  [
    400,
    activity(
      '邀请好友，一起看海',
      '好友通过你的邀请下单，你就能得到现金奖励。',
      image('banner-island-hopping') + link('/main/share/ShareApp', '去邀请好友'),
    ),
  ],
]

const plain = (title: string, text: string, more = ''): Wording => ({ title, content: paragraphs(text) + more })

const system = (): Seed[] => [
  [
    90,
    plain(
      '出海前请留意风浪',
      '安达曼海午后风浪较大，容易晕船的旅客建议选上午的船。',
      link('/strategy/guideInfo?8', '快艇还是大船？看看这篇指南'),
    ),
  ],
  [720, plain('欢迎来到沐程', '完善出行人信息，下单时就不用再填一遍。', link('/me/myContact', '添加出行人'))],
]

/** Hours after the money was booked. */
const after = (hours: number, ...booked: Parameters<typeof ageOf>) => ageOf(...booked) / HOUR - hours

const wallet = (): Seed[] => [
  [after(0.001, 'withdrawn', 1), plain('提现申请已提交', '你申请提现 ￥50.00 到微信，到账后会通知你。')],
  [
    after(2.3, 'earned', 5),
    plain('奖励已到账', '好友下单奖励 ￥32.97 已存入钱包，可以提现了。', link('/me/wallet', '查看钱包')),
  ],
  [after(3.1, 'withdrawn', 10), plain('提现失败', '￥88.00 未能转入支付宝，已退回钱包。')],
  [after(1.7, 'withdrawn', 21), plain('提现已到账', '￥200.00 已转入你的微信。')],
]

const moderation = (): Seed[] => [
  [230, plain('你的攻略已通过审核', '《第一次带娃出海，比想象中轻松》已经发布，谢谢你的分享。')],
  [300, plain('你的攻略未通过审核', '《夜市扫货清单，照着买不踩雷》未通过审核，修改后可以重新发布。')],
]

const ownReport = (title: string, content_id: ReportState, words: string, describe: string): Wording => ({
  title,
  type: ReportNotice.ownReport,
  content_id,
  info: { content: paragraphs(words), describe },
})

const reports = (): Seed[] => [
  [
    200,
    ownReport(
      '举报已处理',
      ReportState.upheld,
      '低价代订酒店机票，加我私聊，比平台便宜一半',
      '在评论区发广告，引导私下交易',
    ),
  ],
  [
    215,
    ownReport(
      '举报成功',
      ReportState.open,
      '低价代订酒店机票，加我私聊，比平台便宜一半',
      '在评论区发广告，引导私下交易',
    ),
  ],
  [
    330,
    {
      title: '违规处罚',
      type: ReportNotice.penalty,
      info: {
        title: '内容已过时，可能误导其他旅行者，攻略已关闭',
        content: paragraphs('去年的灯塔，今年在维修') + image('lighthouse-cape', 450),
      },
    },
  ],
  [610, ownReport('举报已撤销', ReportState.dismissed, '这家的芒果糯米饭一般，不值得排队', '点错了')],
]

/** One for each product, of its first order that is paid. */
function orders(): Seed[] {
  const paid = seededOrders().filter((order) => order.user_id === 1 && !order.pid && order.success_time)
  return Object.values(ProductType).flatMap((type) => {
    const order = paid.find(({ product_type }) => product_type === type)
    const words = order && stageWords(order)
    if (!order || !words) return []
    return [[(now() - new Date(order.updated_at).getTime()) / HOUR, orderNotice(order, words)]]
  })
}

/** New categories go to the end, and each has a hundred ids. */
const categories = [
  [Category.like, likes],
  [Category.comment, saidToUser],
  [Category.favourite, kept],
  [Category.activity, activities],
  [Category.system, system],
  [Category.wallet, wallet],
  [Category.moderation, moderation],
  [Category.report, reports],
  [Category.order, orders],
] as const

/** All are the first account's. */
export const seededNotices = (): Message[] =>
  categories.flatMap(([sub_type, seeds], block) =>
    seeds().map(([age, wording], place) => {
      const strayed = Number.isInteger(age) ? stray(block * 100 + place, 'notice', HOUR) : 0
      const created_at = typeof age === 'string' ? age : moment(-age * HOUR - strayed)
      const is_read = created_at < moment(-UNREAD_FOR * HOUR)
      return { ...wording, id: block * 100 + place + 1, user_id: 1, sub_type, is_read, created_at }
    }),
  )
