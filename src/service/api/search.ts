import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { PAGE_SIZE, type Paged } from './common'
import type { Tag } from './tour'

export interface HotWord {
  entry?: string
  /** 1: shown with emphasis. */
  recommend?: number
}

/** `type`: 1 everything, videos and the home page, 4 the map, 5 transfers, 6 ferries, 7 hotels. */
export const searchWords = (parameters: { type: number }) =>
  main.get<Paged<HotWord>>('/search/entrys', { ...parameters, page: 1, page_size: PAGE_SIZE }, WITH_TOKEN)

export const search = (parameters: { entry: string }) =>
  main.get('/search/search', { type: 0, ...parameters, limit: 50 }, WITH_TOKEN)

/** The tags of one family: 4 those of cars, 16 the services of a custom trip. */
export const tagList = (parameters: { type: number }) => main.get<Tag[]>('/tags/list', parameters)
