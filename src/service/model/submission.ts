import type { Way } from '@/navigation/pages'

/** A request that changes something, as people are told of it who have left its page before the answer came. */
export interface Submission {
  /** As in "上次的订单已经提交"; empty where nobody tapped for it. */
  readonly name: string
  /** What became of it when it has worked: "已经提交" unless told otherwise. */
  readonly done?: string
  /** Where people find it. */
  readonly way?: Way
  /** It makes an order, or pays an older one. People don't wait for it in the form, and hear how it stands. */
  readonly order?: 'new' | 'old'
  /** What its answer does to the phone, also when the page that sent it has gone. */
  readonly takes?: 'login' | 'logout'
  /** The version of the draft on the phone that has been sent with it. */
  readonly draft?: number
  /** What people have written with it. */
  readonly text?: string
}
