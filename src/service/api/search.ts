import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { PAGE_SIZE, type Paged } from './common'
import type { Tag } from './tour'

export interface HotWord {
  entry?: string
  /** 1: shown with emphasis. */
  recommend?: number
}

/** What is searched: 1 everything, or videos, 4 the map, 5 transfers, 6 ferries, 7 hotels, 8 the shop. */
export type SearchType = 1 | 4 | 5 | 6 | 7 | 8

export const searchWords = (parameters: { type: SearchType }) =>
  main.get<Paged<HotWord>>('/search/entrys', { ...parameters, page: 1, page_size: PAGE_SIZE }, WITH_TOKEN)

export const search = (parameters: { entry: string }) =>
  main.get('/search/search', { type: 0, ...parameters, limit: 50 }, WITH_TOKEN)

/** `type`: 4 the tags of cars, 16 the services of a custom trip. */
export const tagList = (parameters: { type: 4 | 16 }) => main.get<Tag[]>('/tags/list', parameters)
