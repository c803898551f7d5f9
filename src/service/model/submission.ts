import type { Way } from '@/navigation/pages'

/** What the user is told about a request that changes something, if its answer was lost and they have left its page. */
export interface Submission {
  /** As in "上次的订单已经提交". Empty if the app sends it by itself: then the user is told nothing. */
  readonly name: string
  /** Follows the name if the request has worked: "已经提交" unless set. */
  readonly done?: string
  /** The page where the user finds what they have sent. */
  readonly way?: Way
  /** Whether it makes an order or pays an older one. If the answer is lost, the form doesn't wait for it. */
  readonly order?: 'new' | 'old'
  /** Its answer logs the user in or out, even if the page that has sent it is closed. */
  readonly takes?: 'login' | 'logout'
  /** The version of the post's draft that was sent. The phone deletes the draft once the request has worked. */
  readonly draft?: number
  /** What the user has typed. Once the request has worked, it is no longer kept as unsent. */
  readonly text?: string
}
