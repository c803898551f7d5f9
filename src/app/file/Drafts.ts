import { getImgUrl } from '@/app/file/getImgUrl'
import { downloadWithProgress } from '@/platform/storage/download'
import { askForPersistentStorage, keptFiles } from '@/platform/storage/files'
import type { Value } from '@/platform/storage/statement'
import type { PostKind } from '@/service/api/profile'
import { invalidateAll } from '@/service/connection/changes'
import { NoteStatus } from '@/service/model/kinds'
import { readTextList } from '@/util/json'
import { AppTime } from '../time/AppTime'
import { findViewerId } from '../user/findViewerId'
import { DataBaseUtil } from './DataBaseUtil'

/** A post as its draft stores it. Files are given by their names in `keptFiles`, or by their paths at the back end. */
export type DraftValues = {
  title: string
  content: string
  type: PostKind
  /** The cover; empty without one. */
  thumbnails: string
  /** A JSON list, like `tag_ids` and `tags_value`. */
  media: string
  /** The first level of the region. A post at the back end has that in its `country_id`. */
  area_id: number
  area_val: string
  /** The second level of the region. */
  country_id: number
  country_val: string
  tag_ids: string
  tags_value: string
  /** The rejected post that this draft corrects. Null if it is for a new post, or from an older version of the app. */
  post_id: number | null
  /** Another number as soon as the draft holds something else. */
  version: number
}

export type DraftKey = { id: number; user_id: number }

export type Draft = DraftValues & DraftKey & { status: number }

const IN_EVERY_ROW = { status: NoteStatus.draft, assets: '', city: '', remark: '', is_local: 1 }
const WITHOUT_FILES = { type: 'image-txt', thumbnails: '', media: '[]' }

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

  /**
   * Changes the draft with that key, or makes a new one. Somebody else may have logged in by now: the draft still belongs to
   * its writer. What `values` leaves out stays as it was. Files that it no longer names are to be removed with `discardFiles`.
   */
  async save(values: Partial<DraftValues>, key?: DraftKey): Promise<DraftKey> {
    const { database, user_id } = key ? { database: await DataBaseUtil.database, ...key } : await open()
    const row: Record<string, Value> = { id: key?.id ?? null, user_id, ...IN_EVERY_ROW, ...WITHOUT_FILES, ...values }
    const columns = Object.keys(row)
    const changes = Object.keys(values).map((column) => `${column} = excluded.${column}`)
    const id = await database.run(
      `INSERT INTO strategy (${columns}) VALUES (${columns.map(() => '?')}) ON CONFLICT (id) DO UPDATE SET ${changes}`,
      Object.values(row),
    )
    invalidateAll()
    if (!key) void askForPersistentStorage()
    return key ?? { id, user_id }
  },

  remove: (id: number) => removeWhere('id', id),

  /** Removes the draft of a post that has arrived, unless it was changed after it was sent: then it has another version. */
  removeSent: (version: number) => removeWhere('version', version),

  /** Removes the drafts of a user who has deleted their account. */
  async removeAll(user_id: number): Promise<void> {
    const database = await DataBaseUtil.database
    const removed = await database.select<Draft>('DELETE FROM strategy WHERE user_id = ? RETURNING *', [user_id])
    await discardFiles(removed.flatMap(filesOf))
  },
}

async function open() {
  const [database, user_id] = await Promise.all([DataBaseUtil.database, findViewerId()])
  if (!user_id) throw new Error('Drafts need the profile of their user')
  return { database, user_id }
}

async function removeWhere(column: 'id' | 'version', value: number): Promise<void> {
  const { database, user_id } = await open()
  const sql = `DELETE FROM strategy WHERE ${column} = ? AND user_id = ? RETURNING *`
  const removed = await database.select<Draft>(sql, [value, user_id])
  invalidateAll()
  await discardFiles(removed.flatMap(filesOf))
}

export const filesOf = ({ thumbnails, media }: Pick<Draft, 'thumbnails' | 'media'>) =>
  [thumbnails, ...(readTextList(media) ?? [])].filter(Boolean)

/** Removes files, except those that a draft still names. Failures are ignored: a leftover only takes space. */
export async function discardFiles(names: readonly string[]): Promise<void> {
  if (names.length === 0) return
  try {
    const database = await DataBaseUtil.database
    const needed = (await database.select<Draft>('SELECT thumbnails, media FROM strategy')).flatMap(filesOf)
    await Promise.all(names.filter((name) => !needed.includes(name)).map((name) => keptFiles.remove(name)))
  } catch {}
}

const LONGEST_DOWNLOAD_MS = 5000

let copies = 0

/** Whether a draft's file is a copy on the phone. All others are at the back end. */
export const isCopy = (name: string): boolean => /^strategy_\d+_\d+\./.test(name)

/**
 * Copies a file for a draft, and returns the copy's name. If that fails, it returns an empty text for a file of the phone, and
 * for one that is at the back end its path there.
 */
export async function keepCopy(source: File | string): Promise<string> {
  try {
    const signal = AbortSignal.timeout(LONGEST_DOWNLOAD_MS)
    const file = typeof source === 'string' ? await downloadWithProgress(getImgUrl(source), undefined, signal) : source
    const [ending = '.png'] = /\.\w+$/.exec(file.name) ?? []
    const name = `strategy_${AppTime.milliClientNow}_${++copies}${ending.toLowerCase()}`
    await keptFiles.put(name, file)
    return name
  } catch {
    return typeof source === 'string' ? source : ''
  }
}
