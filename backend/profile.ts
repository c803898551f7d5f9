import type * as api from '../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from './base/endpoint.ts'
import { accounts } from './base/people.ts'

export const endpoints: Endpoints = {
  'GET /strategy/user/info': ({ number }): AnswerTo<typeof api.getMainUserInfo> => {
    const owner = accounts.find(number('id'))
    if (!owner || owner.disabled || owner.deleted) refuse('该用户不存在或已注销')
    return { id: owner.id, nickname: owner.nickname, avatar: owner.avatar }
  },
}
