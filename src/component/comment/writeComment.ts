import { succeeds } from '@/app/feedback/succeeds'
import { requireLogin } from '@/app/user/requireLogin'
import { navigator } from '@/navigation/Navigator'
import { getUserToken } from '@/service/connection/session'
import type { BaseModel } from '@/service/model/BaseModel'
import CommentInput from './CommentInput.vue'

/** What was typed and hasn't arrived, by its user and by what it is about: there it stands in the field again. */
const drafts = new Map<string, string>()

/**
 * Lets the person type a comment or a reply, sends it and tells how it went. Answers whether it has arrived.
 * @param about names what is commented on or answered, such as "note 6"
 */
export async function writeComment(
  about: string,
  send: (content: string) => Promise<BaseModel<unknown>>,
  word: '评论' | '回复' = '评论',
): Promise<boolean> {
  if (!requireLogin()) return false
  const place = `${getUserToken()} ${about}`
  const onType = (text: string) => void drafts.set(place, text)
  const content = await navigator.sheet(CommentInput, { draft: drafts.get(place), onType }, { focuses: true })
  if (!content) return false
  drafts.delete(place)
  const hasArrived = await succeeds(send(content), `${word}失败`, `${word}成功`)
  if (!hasArrived) drafts.set(place, content)
  return hasArrived
}
