import { readRecord } from './json.ts'

/** The pictures and the video of a note. */
export interface NoteAssets {
  readonly img: readonly string[]
  /** Empty without one. */
  readonly video: string
  readonly cover: readonly string[]
}

const textsIn = (list: unknown) => (Array.isArray(list) ? list.filter((entry) => typeof entry === 'string') : [])

/** Reads a note's pictures and video, which travel as JSON text. What can't be read counts as empty. */
export function readAssets(json: string | null | undefined): NoteAssets {
  const { img, video, cover } = readRecord(json ?? '') ?? {}
  return { img: textsIn(img), video: typeof video === 'string' ? video : '', cover: textsIn(cover) }
}

/** The first cover that is a picture: a video note may list its video there. */
export const coverOf = (json: string | null | undefined): string =>
  readAssets(json).cover.find((address) => /\.(png|jpg|jpeg|webp|gif)$/.test(address)) ?? ''
