import { succeeds } from '@/app/feedback/succeeds'
import { requireLogin } from '@/app/user/requireLogin'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import type { BaseModel } from '@/service/model/BaseModel'
import CommentInput from './CommentInput.vue'

/** What didn't arrive, by the page or sheet on which it was written: there it stands in the field again. */
const unsent = new WeakMap<Entry, string>()

/** Lets the person type a comment or a reply, sends it and tells how it went. Answers whether it has arrived. */
export async function writeComment(
  send: (content: string) => Promise<BaseModel<unknown>>,
  word: '评论' | '回复' = '评论',
): Promise<boolean> {
  if (!requireLogin()) return false
  const place = navigator.top
  const content = await navigator.sheet(CommentInput, { draft: place && unsent.get(place) }, { focuses: true })
  if (!content) return false
  const hasArrived = await succeeds(send(content), `${word}失败`, `${word}成功`)
  if (place && !hasArrived) unsent.set(place, content)
  else if (place) unsent.delete(place)
  return hasArrived
}
