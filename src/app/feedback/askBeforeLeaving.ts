import { ask } from '@/navigation/ask'
import type { Entry } from '@/navigation/Entry'

export const leavesWhileSending = async () =>
  (await ask({ content: '正在处理，确认离开？', cancel: '继续等待', confirm: '离开' })) === 'confirm'

/** Asks whether the user wants to give up what they have filled in. */
export const givesUp = async (content: string) =>
  (await ask({ content, cancel: '继续填写', confirm: '放弃' })) === 'confirm'

/**
 * Has every way back ask the user first, if they would lose what they have filled in. While the form is being sent, the question
 * is only whether they want to wait for the answer.
 * @param onGivenUp deletes what was stored of the form, so that the next one is empty
 */
export function askBeforeLeaving(
  entry: Entry,
  content: string,
  isFilledIn = () => entry.wasFilledIn,
  onGivenUp = () => {},
): void {
  entry.beforeLeave(async () => {
    if (!isFilledIn()) return true
    if (entry.isSending) return leavesWhileSending()
    const isGivenUp = await givesUp(content)
    if (isGivenUp) onGivenUp()
    return isGivenUp
  }, isFilledIn)
}
