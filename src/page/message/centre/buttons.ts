import type { Component } from 'vue'
import { navigator } from '@/navigation/Navigator'
import type { LatestNotice, MessageIndex } from '@/service/api/message'
import { MessageCategory } from '@/service/model/kinds'
import { parseTime } from '@/util/time'
import ReportFillIcon from '~icons/mingcute/alert-octagon-fill'
import ReportIcon from '~icons/mingcute/alert-octagon-line'
import CelebrateFillIcon from '~icons/mingcute/celebrate-fill'
import CelebrateIcon from '~icons/mingcute/celebrate-line'
import ChatFillIcon from '~icons/mingcute/chat-1-fill'
import ChatIcon from '~icons/mingcute/chat-1-line'
import ClipboardFillIcon from '~icons/mingcute/clipboard-fill'
import ClipboardIcon from '~icons/mingcute/clipboard-line'
import CheckedFillIcon from '~icons/mingcute/file-check-fill'
import CheckedIcon from '~icons/mingcute/file-check-line'
import HeadphoneFillIcon from '~icons/mingcute/headphone-fill'
import HeadphoneIcon from '~icons/mingcute/headphone-line'
import HeartFillIcon from '~icons/mingcute/heart-fill'
import HeartIcon from '~icons/mingcute/heart-line'
import BellFillIcon from '~icons/mingcute/notification-fill'
import BellIcon from '~icons/mingcute/notification-line'
import StarFillIcon from '~icons/mingcute/star-fill'
import StarIcon from '~icons/mingcute/star-line'
import WalletFillIcon from '~icons/mingcute/wallet-4-fill'
import WalletIcon from '~icons/mingcute/wallet-4-line'

/** A button of the message centre. It leads to one category of messages and says what is new there. */
export interface CentreButton {
  readonly title: string
  readonly icon: readonly [line: Component, shape: Component]
  readonly colors: { readonly shape: string; readonly ground: string }
  open(): Promise<void>
  read(index: MessageIndex): LatestNotice | null | undefined
}

const BLUE = { shape: '#a9e3f3', ground: '#eaf8fc' }
const YELLOW = { shape: '#ffe08f', ground: '#fff8e4' }
const CORAL = { shape: '#ffc3b0', ground: '#fff1ec' }
const GREEN = { shape: '#b5e8cc', ground: '#ecf9f2' }
const VIOLET = { shape: '#d3c8f7', ground: '#f4f1fd' }

export const topButtons: readonly CentreButton[] = [
  {
    title: '人工客服',
    icon: [HeadphoneIcon, HeadphoneFillIcon],
    colors: BLUE,
    open: () => navigator.open('/kefu/manualCustomerService'),
    read: (index) => ({ num: index.customer }),
  },
  {
    title: '订单消息',
    icon: [ClipboardIcon, ClipboardFillIcon],
    colors: YELLOW,
    open: () => navigator.open('/NoticeList', MessageCategory.order),
    read: (index) => ({ num: index.order_num }),
  },
  {
    title: '活动通知',
    icon: [CelebrateIcon, CelebrateFillIcon],
    colors: CORAL,
    open: () => navigator.open('/NoticeList', MessageCategory.activity),
    read: (index) => ({ num: index.activity_num }),
  },
  {
    title: '系统消息',
    icon: [BellIcon, BellFillIcon],
    colors: VIOLET,
    open: () => navigator.open('/NoticeList', MessageCategory.system),
    read: (index) => ({ num: index.system_num }),
  },
]

export const listButtons: readonly CentreButton[] = [
  {
    title: '收到的赞',
    icon: [HeartIcon, HeartFillIcon],
    colors: CORAL,
    open: () => navigator.open('/NoticeList', MessageCategory.like),
    read: (index) => index.star,
  },
  {
    title: '评论/回复',
    icon: [ChatIcon, ChatFillIcon],
    colors: GREEN,
    open: () => navigator.open('/NoticeList', MessageCategory.comment),
    read: (index) => index.comment,
  },
  {
    title: '收藏消息',
    icon: [StarIcon, StarFillIcon],
    colors: YELLOW,
    open: () => navigator.open('/NoticeList', MessageCategory.favourite),
    read: (index) => index.favorite,
  },
  {
    title: '举报消息',
    icon: [ReportIcon, ReportFillIcon],
    colors: CORAL,
    open: () => navigator.open('/NoticeList', MessageCategory.report),
    read: (index) => index.report,
  },
  {
    title: '钱包消息',
    icon: [WalletIcon, WalletFillIcon],
    colors: CORAL,
    open: () => navigator.open('/NoticeList', MessageCategory.wallet),
    read: (index) => index.wallet,
  },
  {
    title: '审核通知',
    icon: [CheckedIcon, CheckedFillIcon],
    colors: BLUE,
    open: () => navigator.open('/NoticeList', MessageCategory.moderation),
    read: (index) => index.article,
  },
]

/** Those without a notice come last; equals keep their order. */
export function newestFirst(buttons: readonly CentreButton[], index: MessageIndex): CentreButton[] {
  const timeOf = (button: CentreButton) => parseTime(button.read(index)?.time)?.getTime() ?? 0
  return buttons.toSorted((one, other) => timeOf(other) - timeOf(one))
}
