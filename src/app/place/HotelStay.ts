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

export const STAY_PASSED = '入住日期已过，请重新选择日期'

export const ONE_ADULT: SelectPeopleModel = { adult: 1, ageList: [] }

/** Dates and guests. The hotel pages share one stay, so a change on one shows on all. */
export class HotelStay extends Reactive {
  dates: readonly [checkIn: Date, checkOut: Date]
  selectPeopleModel = ONE_ADULT
  /** Somebody has chosen these nights, or is booking them. */
  isChosen = false
  /** The first of the chosen nights is over: others must be chosen. */
  hasPassed = false

  /** The coming night, for one adult. */
  constructor(now = today()) {
    super()
    this.dates = [addDays(now, 0), addDays(now, 1)]
  }

  get nights(): number {
    return daysBetween(...this.dates)
  }

  choose(checkIn: Date, checkOut: Date): void {
    Object.assign(this, { dates: [checkIn, checkOut], isChosen: true, hasPassed: false })
  }

  /** Another day has begun. Only nights that nobody chose give way to the coming one. */
  passDay(): void {
    if (this.isChosen) this.hasPassed = this.dates[0] < today()
    else this.dates = comingDays(this.dates, today())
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
