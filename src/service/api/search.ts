import { WITH_TOKEN } from '../BaseService'
import type { SearchType } from '../kinds'
import { main } from '../main'
import { PAGE_SIZE, type Paged } from './common'
import type { Tag } from './tour'

export interface HotWord {
  entry?: string
  /** 1: shown with emphasis. */
  recommend?: number
}

export const searchWords = (parameters: { type: SearchType }) =>
  main.get<Paged<HotWord>>('/search/entrys', { ...parameters, page: 1, page_size: PAGE_SIZE }, WITH_TOKEN)

export const search = (parameters: { entry: string }) =>
  main.get('/search/search', { type: 0, ...parameters, limit: 50 }, WITH_TOKEN)

/** `type`: 4 the tags of cars, 16 the services of a custom trip. */
export const tagList = (parameters: { type: 4 | 16 }) => main.get<Tag[]>('/tags/list', parameters)
