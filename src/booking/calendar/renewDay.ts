import { ToastUtil } from '@/app/feedback/ToastUtil'
import type { DatePrice } from '@/service/api/common'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { priceOn } from '../datePrice'

/** A chosen day as it is offered now. Once it has passed, the first one that can be had. */
export const offeredDay = (days: readonly DatePrice[], date: string): DatePrice | undefined =>
  days.find((day) => day.date === date) ?? days.find((day) => day.date > date && priceOn(day) !== null)

/** The same for the day of an order form. It changes in place, wherever the form shows it, and its buyer is told. */
export async function renewDay(day: DatePrice, request: () => Promise<BaseModel<DatePrice[]>>): Promise<void> {
  const answer = await request()
  const offered = answer.code === SUCCESS && offeredDay(answer.data ?? [], day.date)
  if (!offered) return
  if (offered.date !== day.date) ToastUtil.showToast(`所选日期已不可预订，已改为${offered.date}`)
  Object.assign(day, offered)
}
