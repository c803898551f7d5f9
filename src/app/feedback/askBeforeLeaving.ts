import { ask } from '@/navigation/ask'
import type { Entry } from '@/navigation/Entry'

export const leavesWhileSending = async () =>
  (await ask({ content: '正在处理，确认离开？', cancel: '继续等待', confirm: '离开' })) === 'confirm'

/** Whether somebody lets go what they have filled in. */
export const givesUp = async (content: string) =>
  (await ask({ content, cancel: '继续填写', confirm: '放弃' })) === 'confirm'

/**
 * Lets no way back take along what somebody has filled in, unless they say so. What is being sent already can be
 * left, but not given up. An order form needs no words of its own.
 * @param onGivenUp forgets what would otherwise be back in the next form
 */
export function askBeforeLeaving(
  entry: Entry,
  content?: string,
  isFilledIn = () => entry.wasFilledIn,
  onGivenUp = () => {},
): void {
  entry.isOrderForm = content === undefined
  entry.beforeBack(async () => {
    if (!isFilledIn()) return true
    if (entry.isSending) return leavesWhileSending()
    const isGivenUp = await givesUp(content ?? '订单尚未提交,确认放弃？')
    if (isGivenUp) onGivenUp()
    return isGivenUp
  }, isFilledIn)
}
