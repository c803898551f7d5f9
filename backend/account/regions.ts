import type * as api from '../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import { regions } from '../seed/regions.ts'

export const endpoints: Endpoints = {
  'GET /regions/list': ({ number }): AnswerTo<typeof api.getRegionList> => {
    const parent = number('pid', 0)
    return regions.filter(({ pid }) => pid === parent).map(({ id, name }) => ({ id, name }))
  },
}
