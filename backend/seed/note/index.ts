import { officialNotes } from './official.ts'
import type { NoteSeed } from './seed.ts'
import { featured, stories } from './stories.ts'
import { videoNotes } from './videos.ts'

function byTurns(...lists: (readonly NoteSeed[])[]): NoteSeed[] {
  const longest = Math.max(...lists.map(({ length }) => length))
  return Array.from({ length: longest }, (_, place) => lists.flatMap((list) => list[place] ?? [])).flat()
}

/** All notes, the newest first. */
export const noteSeeds: readonly NoteSeed[] = [...featured, ...byTurns(videoNotes, officialNotes, stories)]

/** The ids of those that the operator has pinned. */
export const pinnedNotes = [204, 206, 207]

const HOURS_APART = 9

/** How many hours ago a seeded note was published. */
export const ageOf = (seed: NoteSeed) => 3 + noteSeeds.indexOf(seed) * HOURS_APART
