import { Env } from '@/service/connection/Env'
import { HOTELS_BEHIND } from '@/service/model/agreed'
import { DateUtl, dayIn, parseTime, startOfDay } from '@/util/time'

/** The clock that agrees with the back end, whatever the phone's says. */
export const AppTime = {
  get milliClientNow(): number {
    return Date.now()
  },

  get milliServerNow(): number {
    return Date.now() + Env.clockLead
  },

  /** In seconds; set to what the server tells. */
  get serverNow(): number {
    return Math.trunc(AppTime.milliServerNow / 1000)
  },

  set serverNow(seconds: number) {
    Env.clockLead = seconds * 1000 - Date.now()
  },
}

/** The back end's day, as a local date. What can be booked begins there, wherever the phone is. */
export const today = (): Date => dayIn(Env.timeZone, AppTime.milliServerNow)

/** The night that begins where the phone is, like "2026-05-07", or at the hotels, where far in the west theirs is later. */
export const tonight = (): string => {
  const { milliServerNow } = AppTime
  return DateUtl.formatYYMMDD(new Date(Math.max(milliServerNow, +dayIn(Env.timeZone, milliServerNow - HOTELS_BEHIND))))
}

/** The first one for which a bed can be had: further west it is still that of the day before. */
export const firstNight = (): string => DateUtl.formatYYMMDD(new Date(Math.min(+today(), +startOfDay(tonight()))))

/**
 * A moment that the back end wrote without a zone, to be compared with the clock: a phone that travels is in another zone.
 * What is only shown, and days of a journey, are local: read them with `parseTime`.
 */
export const momentOf = (time: string | null | undefined): Date | null => parseTime(time, Env.timeZone)
