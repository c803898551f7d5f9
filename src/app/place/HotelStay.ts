import { Reactive } from '@/navigation/Reactive'
import type { HotelSearchModel } from '@/service/api/hotel'
import type { HotelRegion } from '@/service/model/kinds'
import { addDays, comingDays, DateUtl, daysBetween } from '@/util/time'
import { today } from '../time/AppTime'

/** The guests of a search, or of one room. */
export interface SelectPeopleModel {
  readonly adult: number
  /** One entry per child: its age in years, or `NO_AGE`. */
  readonly ageList: readonly number[]
}

export const NO_AGE = -1

export const ONE_ADULT: SelectPeopleModel = { adult: 1, ageList: [] }

/** Dates and guests. The hotel pages share one stay, so a change on one shows on all. */
export class HotelStay extends Reactive {
  dates: readonly [checkIn: Date, checkOut: Date]
  selectPeopleModel = ONE_ADULT

  /** The coming night, for one adult. */
  constructor(now = today()) {
    super()
    this.dates = [addDays(now, 0), addDays(now, 1)]
  }

  get nights(): number {
    return daysBetween(...this.dates)
  }

  /** Replaces past nights by the first that can be booked. */
  moveOn(): void {
    this.dates = comingDays(this.dates, today())
  }

  /** As the back end wants them. */
  get days(): { in_date: string; out_date: string } {
    return { in_date: DateUtl.formatYYMMDD(this.dates[0]), out_date: DateUtl.formatYYMMDD(this.dates[1]) }
  }
}

/** What a hotel's page is opened with. */
export interface HotelDetailsArguments {
  /** Decides the guest form of the booking. Without it, the hotel's position does. */
  readonly type?: HotelRegion
  readonly hotelSearchModel: HotelSearchModel
  readonly stay: HotelStay
}
