import type * as api from '../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import { SERVICE_PAGE } from '../reservation/servicePage.ts'

export const endpoints: Endpoints = {
  'GET /customer/service': ({ origin }): AnswerTo<typeof api.getCustomer> => ({
    tel: '400-000-0000',
    net: '+86-20-0000-0000',
    url: origin + SERVICE_PAGE,
  }),
}
