import { WITH_TOKEN, WRITES } from '../connection/BaseService'
import { Env } from '../connection/Env'
import { main } from '../connection/main'
import type { Business, MoneyFlow, PayType } from '../model/kinds'
import { PAGE_SIZE, type Paged } from './common'

/** Yuan, as numbers or texts. */
export interface Wallet {
  /** What can be withdrawn, and what can't yet. */
  wallet: number | string
  freeze?: number | string
  /** The smallest sum that can be withdrawn. */
  min_allow?: number | string
}

export interface MoneyEntry {
  amount?: number | string
  created_at?: string
  status?: number
}

export interface WalletLogEntry extends MoneyEntry {
  title?: string
  business?: Business
}

export interface WithdrawLogEntry extends MoneyEntry {
  pay_type?: number
}

export const userWallet = () => main.get<Wallet>('/user/wallet', {}, WITH_TOKEN)

/** `status` -1: all. */
export const getWalletLog = (parameters: { page: number; type: MoneyFlow; status: number }) =>
  main.get<Paged<WalletLogEntry>>(
    '/user/wallet/logList',
    { ...parameters, page_size: PAGE_SIZE, business: 0, start_time: null, end_time: null },
    WITH_TOKEN,
  )

export interface WithdrawWay {
  id: number
  name: string
  img: string
  pay_type: PayType
}

export const getWithdrawWay = () =>
  main.get<WithdrawWay[]>('/fund/outPayList', { plat_tag: Env.platformTag, platform: 1 }, WITH_TOKEN)

export const getWalletOutLog = (parameters: { page: number }) =>
  main.get<Paged<WithdrawLogEntry>>('/fund/outLog', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** `tid` is the id of the `WithdrawWay`. */
export const withdrawApply = (parameters: { tid: number; amount: string; sms_code: string }) =>
  main.get('/fund/outApply', parameters, WRITES)
