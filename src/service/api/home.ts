import { WITH_TOKEN } from '../connection/BaseService'
import { main } from '../connection/main'
import type { ActivityCard, ComboCard, RedEnvelopeCard } from './product/promotion'
import type { PackageCard } from './product/tour'
import type { StrategyPost } from './social/note'

/** An entry of a channel grid. */
export interface Channel {
  id?: number
  img?: string
  name?: string
  /** How `url` is opened. */
  type?: number
  url?: string
}

/** `seat`: 1 the home page, 2 the community, 3 the shop. */
export const jgData = (parameters: { seat: 1 | 2 | 3 }) => main.get<Channel[]>('/diamond/list', parameters)

export type Recommendation =
  | { type: 1; object_info?: PackageCard }
  | { type: 6; object_info?: StrategyPost }
  | { type: 7; object_info?: ActivityCard }
  | { type: 8; object_info?: ComboCard }
  | { type: 9; object_info?: RedEnvelopeCard }

export const homeList = () =>
  main.get<{ result?: Recommendation[] }>('/diamond/home_list', { page: 1, page_size: 100 }, WITH_TOKEN)
