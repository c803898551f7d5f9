import { main } from '../main'
import { PAGE_SIZE, type Paged } from './common'
import type { StrategyPost } from './note'
import type { Subject } from './tour'

/** The notes of one subject. */
export const getStrategyTypeData = (parameters: { tags_id: number; page: number }) =>
  main.get<Paged<StrategyPost>>('/strategy/list', { ...parameters, page_size: PAGE_SIZE })

export const getStrategySubject = () => main.get<Subject[]>('/strategy/tags')

/** The groups of guides. */
export const jgDataV2 = () => main.get('/diamond/list_v2', { seat: 2 })
