import type { Wallet } from '@/service/api/wallet'
import * as MainService from '@/service/MainService'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/** The least that one withdrawal takes, where the back end names none. */
export const minimumOf = ({ min_allow }: Wallet) => min_allow ?? 50

/** An answer without a balance is no wallet: it must not read as one with nothing in it. */
export async function loadWallet(): Promise<BaseModel<Wallet | null>> {
  const answer = await MainService.userWallet()
  if (answer.code !== SUCCESS) return answer
  const balance = answer.data?.wallet
  return balance === undefined || balance === null ? { ...answer, data: null } : answer
}
