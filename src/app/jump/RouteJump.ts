import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { openOutside } from '@/platform/outside/openOutside'
import { LinkType } from '@/service/model/kinds'
import { readJson } from '@/util/json'
import { AppInfo } from '../user/AppInfo'

const WARNING = '您即将跳转第三方广告，注意判别风险，谨慎交易。是否继续跳转？'

export const RouteJump = {
  /**
   * Opens what the back end put behind a picture or a button, and returns whether it could. Call it within the tap, or
   * browsers open nothing. While an app store reviews the app, `warning` is shown before another site opens.
   */
  async jump(type: number | null | undefined, link: string | null | undefined, warning = WARNING): Promise<boolean> {
    const target = link?.trim()
    if (!target || target === '/') return false
    if (type === LinkType.outside) return openUrl(target, warning)
    return type === LinkType.page && openRoute(target)
  },
}

async function openUrl(link: string, warning: string): Promise<boolean> {
  if (AppInfo.isAudit && warning) {
    const reply = await ask({ title: '温馨提示', content: warning, cancel: '继续跳转', confirm: '不跳转了' })
    if (reply !== 'cancel') return false
  }
  return openOutside(link)
}

/** Opens a page. The link is its name, followed by "?" and its argument if it has one. */
function openRoute(link: string): boolean {
  // Before people have accepted the agreements they can read them, but links in them open no page of the app.
  if (!AppInfo.isAgreePrivacy()) return false
  const [name = '', argument] = link.split('?').map((part) => part.trim())
  try {
    const hasArgument = argument !== undefined
    const value = hasArgument ? readArgument(argument) : undefined
    void navigator.openUntyped(name, value, { duplicates: hasArgument, fromLink: true })
    return true
  } catch (error) {
    console.warn(`Could not open ${link}`, error)
    return false
  }
}

/** What follows the "?" in a link: JSON is parsed, other text stays as it is. Throws on broken JSON. */
function readArgument(text: string): unknown {
  return /^[{[]/.test(text) ? readJson(text) : text
}
