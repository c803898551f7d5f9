import type { Notice, NoticeInfo } from '../../src/service/api/social/message.ts'
import type { MessageCategory } from '../../src/service/model/kinds.ts'
import { ofAccount } from '../base/belongings.ts'
import type { Whole } from '../base/endpoint.ts'
import { collection } from '../base/store.ts'
import { moment } from '../base/time.ts'

/** What a notice says. `actor_id`: who commented, liked or kept. */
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

const seeds: (() => Message[])[] = []

/** Passed in, not imported: the seeded notices need orders and notes, which import this file. */
export function addMessageSeed(seed: () => Message[]): void {
  seeds.push(seed)
}

export const messages = ofAccount(collection<Message>('messages', () => seeds.flatMap((seed) => seed())))

/** Puts a notice into somebody's message centre. Words of users in its `content` go through `paragraphs`. */
export function notify(user_id: number, sub_type: MessageCategory, wording: Wording): void {
  messages.add({ ...wording, user_id, sub_type, is_read: false, created_at: moment() })
}

const asHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Plain texts as HTML; empty ones are left out. */
export const paragraphs = (...texts: string[]) => texts.map((text) => text && `<p>${asHtml(text)}</p>`).join('')
