import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { FAILED } from '@/service/model/BaseModel'
import { ToastUtil } from './ToastUtil'

interface Failure {
  readonly code: number | null
  readonly message: string | null
  readonly isUnsure?: boolean
}

/** Where people find what they have ordered or sent. */
export interface Records {
  /** Like "提现记录". */
  readonly name: string
  open(): unknown
}

/** What to say of a failure: that no answer came, or else the words for a refusal. */
export const wordsFor = ({ code, message }: Failure, refusal: string): string => (code === FAILED && message) || refusal

/** Says that a request failed. If an earlier try may have worked, offers to open the records that tell. */
export async function tellFailure(failure: Failure, refusal: string, records?: Records): Promise<void> {
  if (!failure.isUnsure || !records) return ToastUtil.showToast(wordsFor(failure, refusal))
  const content =
    failure.code === FAILED
      ? `仍没有收到结果，但可能已经提交成功。请先查看${records.name}，以免重复。`
      : `${refusal}。上次提交没有收到结果，但可能已经成功，请先查看${records.name}。`
  if ((await ask({ content, cancel: '返回', confirm: '去查看' })) !== 'confirm') return
  // On the way back nobody should stand before the button that sends it once more.
  if (navigator.topPage) navigator.closeAbove(navigator.topPage)
  records.open()
}
