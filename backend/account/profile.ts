import type * as api from '../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import { maskedPhone } from '../base/people.ts'

export const endpoints: Endpoints = {
  'GET /user/profile': ({ account }): AnswerTo<typeof api.profile> => ({
    user_id: account.id,
    nickname: account.nickname,
    realname: account.realname,
    avatar: account.avatar,
    sex: account.sex,
    phone: account.phone,
    sPhone: maskedPhone(account.phone),
    sms_code: '+86',
    birth: account.birth,
    area: account.area,
    wallet: account.wallet.toFixed(2),
  }),
}
