import { getImgUrl } from '@/app/file/getImgUrl'
import { downloadWithProgress } from '@/platform/storage/download'
import { keptFiles } from '@/platform/storage/files'
import type { Value } from '@/platform/storage/statement'
import { NoteStatus } from '@/service/api/note'
import type { PostKind } from '@/service/api/profile'
import { countChange } from '@/service/connection/changes'
import { readTextList } from '@/util/json'
import { AppTime } from '../time/AppTime'
import { findViewerId } from '../user/findViewerId'
import { DataBaseUtil } from './DataBaseUtil'

/** What a draft's row says about the post. Its files are named as they are among `keptFiles`. */
export type DraftValues = {
  title: string
  content: string
  type: PostKind
  /** The cover; empty without one. */
  thumbnails: string
  /** A JSON list, like `tag_ids` and `tags_value`. */
  media: string
  /** The first level of the region: in the back end's posts that is `country_id`. */
  area_id: number
  area_val: string
  /** The second level. */
  country_id: number
  country_val: string
  tag_ids: string
  tags_value: string
  /** The rejected post of the back end that it corrects. None in drafts from before the app kept it. */
  post_id: number | null
}

export type Draft = DraftValues & { id: number; status: number }

const IN_EVERY_ROW = { status: NoteStatus.draft, assets: '', city: '', remark: '', is_local: 1 }

/** The posts that the logged-in user hasn't sent yet. Each function fails where the phone has no database. */
export const Drafts = {
  async list(): Promise<Draft[]> {
    const { database, user_id } = await open()
    return database.select<Draft>('SELECT * FROM strategy WHERE user_id = ? ORDER BY id DESC', [user_id])
  },

  async find(id: number): Promise<Draft | undefined> {
    const { database, user_id } = await open()
    const [draft] = await database.select<Draft>('SELECT * FROM strategy WHERE id = ? AND user_id = ?', [id, user_id])
    return draft
  },

  /** Takes the place of the user's draft with that id, if there is one. */
  async save(values: DraftValues, id?: number): Promise<void> {
    const { database, user_id } = await open()
    const old = id === undefined ? undefined : await Drafts.find(id)
    const row: Record<string, Value> = { id: old?.id ?? null, user_id, ...IN_EVERY_ROW, ...values }
    const columns = Object.keys(row)
    await database.run(`REPLACE INTO strategy (${columns}) VALUES (${columns.map(() => '?')})`, Object.values(row))
    countChange()
    if (old) await discardFiles(filesOf(old).filter((name) => !filesOf(values).includes(name)))
  },

  async remove(id: number): Promise<void> {
    const { database, user_id } = await open()
    const old = await Drafts.find(id)
    await database.run('DELETE FROM strategy WHERE id = ? AND user_id = ?', [id, user_id])
    countChange()
    if (old) await discardFiles(filesOf(old))
  },

  /** For a deleted account. */
  async removeAll(user_id: number): Promise<void> {
    const database = await DataBaseUtil.database
    const drafts = await database.select<Draft>('SELECT * FROM strategy WHERE user_id = ?', [user_id])
    await database.run('DELETE FROM strategy WHERE user_id = ?', [user_id])
    await discardFiles(drafts.flatMap(filesOf))
  },
}

async function open() {
  const [database, user_id] = await Promise.all([DataBaseUtil.database, findViewerId()])
  if (!user_id) throw new Error('Drafts need the profile of their user')
  return { database, user_id }
}

const filesOf = ({ thumbnails, media }: DraftValues) => [thumbnails, ...(readTextList(media) ?? [])].filter(Boolean)

/** Failures are ignored: a leftover only takes space. */
export const discardFiles = (names: readonly string[]) =>
  Promise.allSettled(names.map((name) => keptFiles.remove(name)))

let copies = 0

/** Copies a file of the phone, or one of the back end, for a draft. Returns its name, or an empty text on failure. */
export async function keepCopy(source: File | string): Promise<string> {
  try {
    const file = typeof source === 'string' ? await downloadWithProgress(getImgUrl(source)) : source
    const [ending = '.png'] = /\.\w+$/.exec(file.name) ?? []
    const name = `strategy_${AppTime.milliClientNow}_${++copies}${ending.toLowerCase()}`
    await keptFiles.put(name, file)
    return name
  } catch {
    return ''
  }
}
