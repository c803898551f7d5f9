import { RecentList } from '@/app/history/RecentList'

/** The pages and the remembered words of the search for everything, and of that for videos. */
export const GENERAL_SEARCH = {
  entry: '/search',
  results: '/SearchInfoPage',
  history: RecentList.ofWords('historyWordsList'),
} as const

export const VIDEO_SEARCH = {
  entry: '/strategy/strategyVideoSearch',
  results: '/VideoSearchInfoPage',
  history: RecentList.ofWords('strategyVideoWordsList'),
} as const
