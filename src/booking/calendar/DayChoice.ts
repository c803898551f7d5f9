import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import type { DatePrice } from '@/service/api/common'
import { type BaseModel, ok, SUCCESS } from '@/service/model/BaseModel'
import { priceOn } from '../datePrice'
import { offeredDay } from './renewDay'

/** Always the same list, so that a calendar keeps its month. */
const NO_DAYS: readonly DatePrice[] = []

/** A day of one line. The days on offer and the one that is picked are never another line's. */
export class DayChoice extends Reactive {
  lineId: number | undefined
  day: DatePrice | undefined

  readonly prices = new Loader(
    async (): Promise<BaseModel<DatePrice[]>> => (this.lineId === undefined ? ok([]) : this.request(this.lineId)),
    { renews: false },
  )

  constructor(private readonly request: (lineId: number) => Promise<BaseModel<DatePrice[]>>) {
    super()
  }

  get days(): readonly DatePrice[] {
    return this.prices.data ?? NO_DAYS
  }

  /** Of one unit; 0 without a day, and on one that has no price. */
  get price(): number {
    return (this.day && priceOn(this.day)) ?? 0
  }

  async turnTo(lineId: number | undefined): Promise<void> {
    this.lineId = lineId
    this.day = undefined
    await this.prices.refresh({ clear: true })
  }

  /** Loads the days on offer again after midnight. */
  async renew(): Promise<void> {
    const answer = await this.prices.refresh()
    if (answer?.code === SUCCESS && this.day) this.day = offeredDay(this.days, this.day.date)
  }

  pick(day: DatePrice | undefined): void {
    this.day = day
  }
}
