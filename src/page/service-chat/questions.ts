import type { CommonQuestion } from '@/service/api/service-chat'
import { TextUtil } from '@/util/text'

/** The questions in a list of the back end; one without a title can't be asked. */
export function questionsIn(list: unknown): CommonQuestion[] {
  return (Array.isArray(list) ? list : [])
    .filter((question) => question?.title)
    .map(({ id, title, content }) => ({ id, title: String(title), content: String(content ?? '') }))
}

export const matchQuestions = (questions: readonly CommonQuestion[], keyword: string) =>
  TextUtil.isEmpty(keyword) ? [] : questions.filter(({ title }) => title.includes(keyword))
