import { diaryNotes } from './diaries.ts'
import { officialNotes } from './official.ts'
import type { NoteSeed } from './seed.ts'
import { featured, stories } from './stories.ts'
import { videoNotes } from './videos.ts'

function byTurns(...lists: (readonly NoteSeed[])[]): NoteSeed[] {
  const longest = Math.max(...lists.map(({ length }) => length))
  return Array.from({ length: longest }, (_, place) => lists.flatMap((list) => list[place] ?? [])).flat()
}

/** All notes, the newest first. */
export const noteSeeds: readonly NoteSeed[] = [
  ...featured,
  ...byTurns(videoNotes, officialNotes, stories),
  ...diaryNotes,
]

const RECOMMENDED = 25
const videosInTurn = [...featured.filter(({ video, album }) => video && !album), ...videoNotes].map(({ id }) => id)

/** The ids of the videos that the operator has chosen for the video tab, and of those that the first account likes. */
export const recommendedVideos = videosInTurn.slice(0, RECOMMENDED)
export const likedVideos = videosInTurn.slice(RECOMMENDED)

/** The ids of the notes that the operator has pinned. */
export const pinnedNotes = [204, 206, 207]

const HOURS_APART = 9

/** How many hours ago a seeded note was published. */
export const ageOf = (seed: NoteSeed) => 3 + noteSeeds.indexOf(seed) * HOURS_APART
