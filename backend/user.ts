import type { Endpoints } from './endpoint.ts'

export const endpoints: Endpoints = {
  'GET /user/profile': ({ account }) => ({
    user_id: account.id,
    nickname: account.nickname,
    avatar: account.avatar,
    phone: account.phone,
    sPhone: account.phone.replace(/^(\d{3})\d+(\d{4})$/, '$1****$2'),
    sex: account.sex,
    wallet: account.wallet.toFixed(2),
  }),
}
