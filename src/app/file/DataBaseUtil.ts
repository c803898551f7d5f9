import { SqliteDatabase } from '@/platform/storage/sqlite'

/** The drafts of the user's notes. */
const SCHEMA = [
  'CREATE TABLE strategy (id integer PRIMARY KEY,user_id integer, title Text,status integer,content text, type text, ' +
    'assets text,thumbnails text,city text, remark text, media text,area_id integer, area_val text, country_id integer, ' +
    'country_val text,tag_ids text,tags_value text, is_local integer)',
  'ALTER TABLE strategy ADD COLUMN post_id integer',
  'ALTER TABLE strategy ADD COLUMN version integer; UPDATE strategy SET version = id',
]

let opened: Promise<SqliteDatabase> | undefined

export const DataBaseUtil = {
  /** It is opened at its first use. If that fails, the next use tries again. */
  get database(): Promise<SqliteDatabase> {
    opened ??= SqliteDatabase.open('mucheng.db', SCHEMA).catch((error) => {
      opened = undefined
      throw error
    })
    return opened
  },
}
