import type * as api from '../../../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import { regions } from '../../base/regions.ts'

const regionsIn = (parent: number) => regions.filter(({ pid }) => pid === parent)

export const endpoints: Endpoints = {
  'GET /regions/list': ({ number }): AnswerTo<typeof api.getRegionList> =>
    regionsIn(number('pid', 0)).map(({ id, name }) => ({ id, name })),

  /** The province must be known. Where the district isn't, it and its city stay empty. */
  'GET /regions/orientation': ({ text }): AnswerTo<typeof api.getRegionOrientation> => {
    const province = regionsIn(0).find(({ name }) => name === text('province_name')) ?? refuse('未找到该地区')
    const cities = regionsIn(province.id)
    const district = cities.flatMap(({ id }) => regionsIn(id)).find(({ name }) => name === text('cities_name', ''))
    const city = cities.find(({ id }) => id === district?.pid)
    return {
      provinces_id: province.id,
      provinces_name: province.name,
      areas_id: city?.id ?? 0,
      areas_name: city?.name ?? '',
      cities_id: district?.id ?? 0,
      cities_name: district?.name ?? '',
    }
  },
}
