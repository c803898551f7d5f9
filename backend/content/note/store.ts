/*
 * Turns the note seeds into stored notes and decides who may read them. Reading goes through
 * findNote or readableNote, which share one rule: authors see their own notes in any state, others
 * need an approved note and an author whose privacy setting for that kind of note lets them in.
 * Code that takes from notes directly gets them unfiltered.
 */
import { ContentType, NoteStatus } from '../../../src/service/model/kinds.ts'
import type { NoteAssets } from '../../../src/util/noteAssets.ts'
import { outlivesAccount } from '../../base/belongings.ts'
import { refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { photo, picture, video } from '../../base/picture.ts'
import type { PlaceName } from '../../base/places.ts'
import { HOUR, moment } from '../../base/time.ts'
import { staysShown } from '../../personal/file/index.ts'
import { isOpenTo } from '../../personal/profile/privacy.ts'
import { ageOf, noteSeeds } from './seed/index.ts'
import type { NoteSeed, NoteTag } from './seed/seed.ts'

/**
 * A note as it is stored, with pictures and video already turned from names into addresses.
 */
export interface Note {
  readonly id: number
  readonly user_id: number
  readonly type: ContentType
  readonly status: NoteStatus
  readonly title: string
  readonly content: string
  readonly place: PlaceName
  readonly thumbnail: string
  readonly assets: NoteAssets
  readonly tags: readonly NoteTag[]
  readonly tour_ids: readonly number[]
  /** The likes of people who have no account here. */
  readonly likes: number
  readonly created_at: string
}

/**
 * The seed must be the very object in noteSeeds, because ageOf looks it up by identity: the third
 * one is 3 + 2 * 9 = 21 hours old, while a copy would not be found and would get a date in the
 * future.
 */
function fromSeed(seed: NoteSeed): Note {
  // An album wins over a video: such a note counts as pictures, though its assets still carry the
  // video.
  const isVideo = seed.video && !seed.album
  return {
    id: seed.id,
    user_id: seed.author,
    type: isVideo ? ContentType.video : ContentType.pictures,
    status: seed.status ?? NoteStatus.approved,
    title: seed.title,
    content: seed.text,
    place: seed.place,
    thumbnail: picture(seed.still ?? seed.picture, seed.cardHeight),
    assets: {
      img: isVideo ? [] : (seed.album ?? [seed.picture]).map(photo),
      video: seed.video ? video(seed.video) : '',
      cover: [picture(seed.picture)],
    },
    tags: seed.tags,
    tour_ids: seed.tours ?? [],
    likes: seed.likes,
    created_at: moment(-ageOf(seed) * HOUR),
  }
}

export const notes = outlivesAccount<Note>('notes', () => noteSeeds.map(fromSeed))

// Covers an account's notes in every status, those not approved included.
staysShown((user_id) =>
  notes.list({ user_id }).flatMap(({ thumbnail, assets }) => [thumbnail, assets.video, ...assets.img]),
)

export const isApproved = (note: Note) => note.status === NoteStatus.approved

/** Whether a note is approved, and its author lets this viewer see their notes of that kind. */
export const isPublishedTo = (note: Note, viewer: Account | undefined) =>
  isApproved(note) &&
  isOpenTo(note.user_id, note.type === ContentType.video ? 'work_status' : 'work_image_status', viewer)

/** Authors can read their own notes in any state, others only what is published to them. */
export const isReadable = (note: Note, viewer: Account | undefined) =>
  note.user_id === viewer?.id || isPublishedTo(note, viewer)

/**
 * A note that doesn't exist and one hidden from the viewer both give undefined, so callers can't
 * tell them apart.
 */
export function findNote(id: number, viewer: Account | undefined): Note | undefined {
  const note = notes.find(id)
  return note && isReadable(note, viewer) ? note : undefined
}

/**
 * For callers that can't go on without the note: it refuses the request where findNote gives
 * undefined.
 */
export const readableNote = (id: number, viewer: Account | undefined) => findNote(id, viewer) ?? refuse('该攻略已下架')
