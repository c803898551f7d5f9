import type { NoteStatus } from '../../../../src/service/model/kinds.ts'
import type { PictureName, VideoName } from '../../../base/pictureNames.ts'
import type { PlaceName } from '../../../base/places.ts'

/** A note's tag has the id of its place in this list, counted from 1. */
export const noteTags = ['海岛', '美食', '亲子', '潜水', '小众秘境', '酒店', '城市漫步', '跳岛季'] as const
export type NoteTag = (typeof noteTags)[number]

export interface NoteSeed {
  readonly id: number
  readonly title: string
  readonly text: string
  readonly place: PlaceName
  /** The id of the account that wrote it. */
  readonly author: number
  /** The cover. */
  readonly picture: PictureName | VideoName
  /** What the note's card shows in place of the cover. */
  readonly still?: PictureName | VideoName
  readonly cardHeight?: number
  /** The pictures on the note's page. Without them it shows the cover alone. */
  readonly album?: readonly (PictureName | VideoName)[]
  /** Makes it a video note, unless it has an album: its page then plays the video. */
  readonly video?: VideoName
  readonly tags: readonly NoteTag[]
  readonly tours?: readonly number[]
  readonly likes: number
  /** Approved, unless told here. */
  readonly status?: NoteStatus
}
