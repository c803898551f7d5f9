import { succeeds } from '@/app/feedback/succeeds'
import type { Notice, NoticeInfo } from '@/service/api/message'
import * as MainService from '@/service/MainService'
import { MessageCategory, ReportNotice, ReportState } from '@/service/model/kinds'
import { recordIn } from '@/util/list'

export interface NoticeList {
  readonly title: string
  /** What somebody did, in the lists that tell of people. The others hold cards. */
  readonly deed?: string
  /** The words at the foot of a card. */
  readonly link?: string
  /** The time stands above the card instead of in it: in this pattern, or with `true` as the back end has sent it. */
  readonly timeAbove?: string | true
}

export const noticeLists: Partial<Record<MessageCategory, NoticeList>> = {
  [MessageCategory.comment]: { title: '回复评论', deed: '回复了你的' },
  [MessageCategory.like]: { title: '收到的赞', deed: '赞了你的' },
  [MessageCategory.favourite]: { title: '收藏', deed: '收藏了你的' },
  [MessageCategory.system]: { title: '系统消息', timeAbove: 'MM月dd日 HH:mm' },
  [MessageCategory.wallet]: { title: '钱包消息', timeAbove: true },
  [MessageCategory.order]: { title: '订单消息', link: '查看订单' },
  [MessageCategory.report]: { title: '举报通知', link: '查看举报描述' },
  [MessageCategory.activity]: { title: '活动通知', link: '查看详情' },
  [MessageCategory.moderation]: { title: '审核通知' },
}

export const infoOf = ({ info }: Notice): NoticeInfo => recordIn(info) ?? {}

const reportStates: Partial<Record<number, string>> = {
  [ReportState.upheld]: '举报已处理',
  [ReportState.dismissed]: '举报已撤销',
  [ReportState.withdrawn]: '举报已撤销',
}

function reportHeading({ type, content_id = ReportState.open }: Notice): string {
  if (type === ReportNotice.penalty) return '违规处罚'
  return (type === ReportNotice.ownReport && reportStates[content_id]) || '举报成功'
}

/** What a card says. In the summary of an activity, links and pictures can't be tapped, only in its whole text. */
export function cardOf(
  notice: Notice,
  category: MessageCategory,
): { heading?: string; html?: string; isSummary?: true } {
  if (category === MessageCategory.report) return { heading: reportHeading(notice), html: infoOf(notice).content }
  if (category === MessageCategory.activity) return { heading: notice.title, html: notice.desc, isSummary: true }
  return { heading: notice.title, html: notice.content }
}

/** Tells the user whether it has worked, and returns that, too. */
export const deleteNotice = ({ id }: Notice) =>
  succeeds(MainService.msgDel({ msg_id: id }), '删除失败', { success: '删除成功' })
