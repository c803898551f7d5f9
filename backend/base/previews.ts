import type { NoticeSubject } from '../../src/service/model/kinds.ts'
import type { Account } from './people.ts'

/** What notices and chats show of a product or a note. */
interface Preview {
  readonly title: string
  /** The address of a picture. */
  readonly cover?: string
  readonly price?: number
}

/** Finds a product or a note as it is now, unless it is gone or hidden from the reader. */
type Find = (id: number, reader?: Account) => Preview | undefined

const finders = new Map<NoticeSubject, Find>()

/** Each product calls it once, and so do notes and guides. */
export function addPreview(subject: NoticeSubject, find: Find): void {
  finders.set(subject, find)
}

export const findPreview = (subject: NoticeSubject, ...[id, reader]: Parameters<Find>) =>
  finders.get(subject)?.(id, reader)
