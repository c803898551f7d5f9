import { RecentList } from '@/app/history/RecentList'

/** Which notes a search covers: all of them, or only the videos if people come from there. */
export type SearchedNotes = 'all' | 'videos'

/**
 * The search for everything: the pages to begin it and for its results, and the words searched for before. Below is the
 * same for notes.
 */
export const GENERAL_SEARCH = {
  start: '/search',
  results: '/SearchInfoPage',
  history: RecentList.ofWords('historyWordsList'),
} as const

export const NOTE_SEARCH = {
  start: '/strategy/strategyVideoSearch',
  results: '/VideoSearchInfoPage',
  history: RecentList.ofWords('strategyVideoWordsList'),
} as const
