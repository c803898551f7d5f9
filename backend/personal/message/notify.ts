import type { Notice, NoticeInfo } from '../../../src/service/api/message.ts'
import type { MessageCategory } from '../../../src/service/model/kinds.ts'
import { ofAccount } from '../../base/belongings.ts'
import type { Whole } from '../../base/endpoint.ts'
import { jitter } from '../../base/seededRandom.ts'
import { HOUR, moment } from '../../base/time.ts'

/** What a notice says. `actor_id`: who commented on something, liked it or added it to the favourites. */
export type Wording = Omit<Notice, 'id' | 'created_at' | 'userInfo' | 'info'> & {
  readonly info?: Partial<Whole<NoticeInfo>>
  readonly actor_id?: number
}

export interface Message extends Wording {
  readonly id: number
  readonly user_id: number
  readonly sub_type: MessageCategory
  readonly is_read: boolean
  readonly created_at: string
}

/**
 * When a notice was written, and what it says. A number is its age in hours; whole ones get some minutes more, since nobody
 * writes on the hour. A text is the exact time of what it tells of, such as a stored comment.
 */
export type NoticeSeed = readonly [age: number | string, wording: Wording]

const seeds: [MessageCategory, () => readonly NoticeSeed[]][] = []

/** What the first account was told before the first start. Each feature adds the notices that it would have sent. */
export function seedNotices(category: MessageCategory, seed: () => readonly NoticeSeed[]): void {
  seeds.push([category, seed])
}

const IDS_PER_CATEGORY = 100
/** Seeded notices that are older have been read already. */
const UNREAD_HOURS = 30

function seededMessages(sub_type: MessageCategory): Message[] {
  const seeded = seeds.filter(([category]) => category === sub_type).flatMap(([, seed]) => seed())
  return seeded.map(([age, wording], place) => {
    const id = sub_type * IDS_PER_CATEGORY + place + 1
    const offset = Number.isInteger(age) ? jitter(id, 'notice', HOUR) : 0
    const created_at = typeof age === 'string' ? age : moment(-age * HOUR - offset)
    return { ...wording, id, user_id: 1, sub_type, is_read: created_at < moment(-UNREAD_HOURS * HOUR), created_at }
  })
}

export const messages = ofAccount<Message>('messages', () =>
  [...new Set(seeds.map(([category]) => category))].flatMap(seededMessages),
)

/** Puts a notice into somebody's message centre. Words of users in its `content` go through `paragraphs`. */
export function notify(user_id: number, sub_type: MessageCategory, wording: Wording): void {
  messages.add({ ...wording, user_id, sub_type, is_read: false, created_at: moment() })
}

const asHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Plain texts as HTML; empty ones are left out. */
export const paragraphs = (...texts: string[]) => texts.map((text) => text && `<p>${asHtml(text)}</p>`).join('')

/** A paragraph, and what else stands below it. */
export const plain = (title: string, text: string, more = ''): Wording => ({ title, content: paragraphs(text) + more })

export const link = (page: string, words: string) => `<p><a href="${page}">${words}</a></p>`
