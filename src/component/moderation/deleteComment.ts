import { ToastUtil } from '@/app/feedback/ToastUtil'
import { ask } from '@/navigation/ask'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/** Asks, deletes a review or comment and tells how it went. Answers whether it has gone. */
export async function deleteComment(
  request: () => Promise<BaseModel<unknown>>,
  question = '是否删除该条评论',
): Promise<boolean> {
  if ((await ask({ title: '删除提示', content: question, confirm: '立即删除' })) !== 'confirm') return false
  const answer = await request()
  ToastUtil.showToast(answer.code === SUCCESS ? '删除成功' : answer.message || '删除失败')
  return answer.code === SUCCESS
}
