import { reactive, watch } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Loader } from '@/app/state/Loader'
import type { DatePrice } from '@/service/api/common'
import type { BaseModel } from '@/service/model/BaseModel'
import { priceOn } from '../datePrice'

/** A chosen day as it is offered now. Once it has passed, the first one that can be had. */
export const offeredDay = (days: readonly DatePrice[], date: string): DatePrice | undefined =>
  days.find((day) => day.date === date) ?? days.find((day) => day.date > date && priceOn(day) !== null)

/**
 * Keeps the day of an order form, which was read for the page before, as `request` offers it. It changes in place, wherever
 * the form shows it, and its buyer is told of another date.
 */
export function renewDay(chosen: DatePrice, request: () => Promise<BaseModel<DatePrice[]>>): void {
  const day = reactive(chosen)
  const offers = new Loader(request)
  offers.take([{ ...chosen }])
  watch(
    () => offers.data,
    (days = []) => {
      const offered = offeredDay(days, day.date)
      if (!offered) return
      if (offered.date !== day.date) ToastUtil.showToast(`所选日期已不可预订，已改为${offered.date}`)
      Object.assign(day, offered)
    },
  )
}
