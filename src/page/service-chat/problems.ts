import type { Problem } from '@/service/api/service-chat'
import { TextUtil } from '@/util/text'

/** The problems in a list of the back end; one without a title can't be asked. */
export function problemsIn(list: unknown): Problem[] {
  return (Array.isArray(list) ? list : [])
    .filter((problem) => problem?.title)
    .map(({ id, title, content }) => ({ id, title: String(title), content: String(content ?? '') }))
}

export const matchProblems = (problems: readonly Problem[], keyword: string) =>
  TextUtil.isEmpty(keyword) ? [] : problems.filter(({ title }) => title.includes(keyword))
