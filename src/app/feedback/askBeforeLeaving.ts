import { ask } from '@/navigation/ask'
import type { Entry } from '@/navigation/Entry'

/** Lets the back key take nothing along that somebody has filled in, unless they say so. */
export function askBeforeLeaving(
  entry: Entry,
  isFilledIn = () => entry.wasTypedIn,
  content = '订单尚未提交,确认放弃？',
): void {
  entry.beforeBack(async () => {
    if (!isFilledIn()) return true
    return (await ask({ content, cancel: '继续填写', confirm: '放弃' })) === 'confirm'
  }, isFilledIn)
}
