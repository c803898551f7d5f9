import { succeeds } from '@/app/feedback/succeeds'
import { requireLogin } from '@/app/user/requireLogin'
import { navigator } from '@/navigation/Navigator'
import type { BaseModel } from '@/service/model/BaseModel'
import CommentInput from './CommentInput.vue'

/** Lets the person type a comment or a reply, sends it and tells how it went. Answers whether it has arrived. */
export async function writeComment(
  send: (content: string) => Promise<BaseModel<unknown>>,
  word: '评论' | '回复' = '评论',
): Promise<boolean> {
  if (!requireLogin()) return false
  const content = await navigator.sheet(CommentInput)
  if (!content) return false
  return succeeds(send(content), `${word}失败`, `${word}成功`)
}
