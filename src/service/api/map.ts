import type { Parameters } from '../BaseService'
import { main } from '../main'

export type MapQuery = {
  /** 1 everything, 2 what matches `entry`, 3 what matches `filter`. */
  source: 1 | 2 | 3
  entry?: string
  filter?: Parameters
}

/** The points of interest, in groups. */
export const mapListDataV2 = ({ source, entry, filter }: MapQuery) =>
  main.get('/map/list_v2', { source, ...(source === 2 && { entry }), ...(source === 3 && filter) })

export const mapInfoData = (parameters: { id: number }) => main.get('/map/relevance', parameters)

/** The names on the map. */
export const mapTextData = () => main.get('/map/char_list')
