import type { Component } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { outsideAppNames } from '@/platform/outside/outsideAppNames'
import { handOver, isInstalled, type OutsideApp } from '@/platform/outside/outsideApps'
import { canShare, share } from '@/platform/outside/share'
import { isInWeChat } from '@/platform/phone/browser'
import * as MainService from '@/service/MainService'
import QqIcon from '~icons/ant-design/qq-outlined'
import WechatIcon from '~icons/ant-design/wechat-filled'
import MomentIcon from '~icons/mingcute/moment-fill'
import { miniProgramPage, NO_ID, type ShareContent, type ShareLinks } from './content'

export const BRAND_LINE = '沐程 专业海岛游'

interface Message {
  readonly title: string
  readonly text?: string
  readonly url?: string
  /** The page of our mini program that opens from the message: in WeChat it is a card, not a link. */
  readonly page?: string
}

/** A place in another app that a share can go to. */
export interface ShareTarget {
  readonly label: string
  readonly icon: Component
  readonly color: string
  readonly app: OutsideApp
  message(links: ShareLinks, content?: ShareContent): Message
}

const hasId = (content?: ShareContent): content is ShareContent => content !== undefined && content.id !== NO_ID

/**
 * The link that is copied, and sent to QQ. It leads to the app, not to the content. But inside WeChat people can share only by
 * copying, so there it leads to the content.
 */
export const plainLink = (links: ShareLinks, content?: ShareContent) =>
  hasId(content) && !isInWeChat() ? links.url_2 : links.url

const webPage = ({ url, desc }: ShareLinks): Message => ({ title: '沐程', text: desc ?? url, url })

const WECHAT_GREEN = '#07c160'

export const shareTargets: readonly ShareTarget[] = [
  {
    label: '微信好友',
    icon: WechatIcon,
    color: WECHAT_GREEN,
    app: 'wechat',
    message: (links, content) =>
      hasId(content)
        ? { title: content.title ?? BRAND_LINE, url: links.url, page: miniProgramPage(content) }
        : webPage(links),
  },
  { label: '朋友圈', icon: MomentIcon, color: WECHAT_GREEN, app: 'wechat', message: webPage },
  {
    label: 'QQ',
    icon: QqIcon,
    color: '#12b7f5',
    app: 'qq',
    message: (links, content) => ({ title: '沐程', text: links.desc || undefined, url: plainLink(links, content) }),
  },
]

/** The message's text without the link. The back end's text can end with it, but it is sent separately. */
const wordsBeside = ({ text, url = '' }: Message) => text?.replace(url, '').trim() || undefined

/**
 * Returns whether the person has sent it, once the back end has counted that: a task may be done now. Call it within the
 * tap: the phone's own menu opens only then.
 */
export async function sendTo({ app, label }: ShareTarget, { page, ...message }: Message): Promise<boolean> {
  const link = { ...message, text: wordsBeside(message) }
  if (canShare(link)) {
    const isSent = await share(link)
    if (isSent) await MainService.taskShare()
    return isSent
  }
  if (!isInstalled(app)) {
    const isHere = app === 'wechat' && isInWeChat()
    ToastUtil.showToast(isHere ? '请复制链接后发送' : `未安装${outsideAppNames[app]}`)
    return false
  }
  // A share counts once the other app has it, whatever the person does there.
  const counting = MainService.taskShare()
  const lines = [`分享到${label}`, link.title, link.text, page ? `小程序 ${page}` : link.url]
  const reply = await handOver(app, lines.filter(Boolean).join('\n'))
  await counting
  return reply === 'agreed'
}
