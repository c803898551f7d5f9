import { WITH_TOKEN } from '../BaseService'
import { Env } from '../Env'
import { main } from '../main'
import { PAGE_SIZE } from './common'

export const userWallet = () => main.get('/user/wallet', {}, WITH_TOKEN)

/** `type`: 1 income, 2 expenses; `status` -1: all. */
export const getWalletLog = (parameters: { page: number; type: 1 | 2; status: number }) =>
  main.get(
    '/user/wallet/logList',
    { ...parameters, page_size: PAGE_SIZE, business: 0, start_time: null, end_time: null },
    WITH_TOKEN,
  )

export interface WithdrawWay {
  id: number
  name: string
  img: string
  /** 2 WeChat, 3 Alipay. */
  pay_type: number
}

export const getWithdrawWay = () =>
  main.get<WithdrawWay[]>('/fund/outPayList', { plat_tag: Env.platformTag, platform: 1 }, WITH_TOKEN)

export const getWalletOutLog = (parameters: { page: number }) =>
  main.get('/fund/outLog', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** `tid` is the id of the `WithdrawWay`. */
export const withdrawApply = (parameters: { tid: number; amount: string; sms_code: string }) =>
  main.get('/fund/outApply', parameters, WITH_TOKEN)
