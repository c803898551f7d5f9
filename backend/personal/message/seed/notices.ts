/*
 * Registers the notices that the first account starts with, one call of `seedNotices` per
 * category. The callbacks run only when the message store is seeded. The number before each
 * wording is its age in hours, and those older than 30 start as read, so only the one of 26 hours
 * is unread. Ids follow from the place within a category, so a new entry above others shifts their
 * ids.
 */
import { MessageCategory as Category, ReportNotice, ReportState } from '../../../../src/service/model/kinds.ts'
import { picture } from '../../../base/picture.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { link, paragraphs, plain, seedNotices, type Wording } from '../notify.ts'
import { by } from '../reactions.ts'

/**
 * Gives finished HTML, which must be joined on after `paragraphs`; passed through it, the tags
 * would show as text.
 */
const image = (name: PictureName, height?: number) => `<p><img src="${picture(name, height)}"></p>`

// It has no title, since the reader's headline is made from the actor's nickname when the notice
// is read.
seedNotices(Category.like, () => [[120, by(5, 'flight', 1, { onComment: true })]])

/**
 * The summary is escaped and serves both as `desc` and as the start of the content. `body` is
 * added as it is, so it has to be HTML already.
 */
const activity = (title: string, summary: string, body: string): Wording => ({
  title,
  desc: paragraphs(summary),
  content: paragraphs(summary) + body,
})

seedNotices(Category.activity, () => [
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
])

seedNotices(Category.system, () => [
  [
    90,
    plain(
      '出海前请留意风浪',
      '安达曼海午后风浪较大，容易晕船的旅客建议选上午的船。',
      link('/strategy/guideInfo?8', '快艇还是大船？看看这篇指南'),
    ),
  ],
  [720, plain('欢迎来到沐程', '完善出行人信息，下单时就不用再填一遍。', link('/me/myContact', '添加出行人'))],
])

seedNotices(Category.moderation, () => [
  [230, plain('你的攻略已通过审核', '《第一次带娃出海，比想象中轻松》已经发布，谢谢你的分享。')],
  [300, plain('你的攻略未通过审核', '《夜市扫货清单，照着买不踩雷》未通过审核，修改后可以重新发布。')],
])

/**
 * The state of the report travels in `content_id`. Without an actor, `info` is answered as stored
 * here, with an empty title and no cover filled in.
 */
const ownReport = (title: string, content_id: ReportState, words: string, describe: string): Wording => ({
  title,
  type: ReportNotice.ownReport,
  content_id,
  info: { content: paragraphs(words), describe },
})

// The first two tell of one report: it was received 215 hours ago and upheld 15 hours later.
seedNotices(Category.report, () => [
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
])
