import type { CommonQuestion } from '@/service/api/service-chat'
import { TextUtil } from '@/util/text'

/** The problems in a list of the back end; one without a title can't be asked. */
export function questionsIn(list: unknown): CommonQuestion[] {
  return (Array.isArray(list) ? list : [])
    .filter((problem) => problem?.title)
    .map(({ id, title, content }) => ({ id, title: String(title), content: String(content ?? '') }))
}

export const matchQuestions = (problems: readonly CommonQuestion[], keyword: string) =>
  TextUtil.isEmpty(keyword) ? [] : problems.filter(({ title }) => title.includes(keyword))
