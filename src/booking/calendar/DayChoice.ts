import { watch } from 'vue'
import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import type { DatePrice } from '@/service/api/common'
import { type BaseModel, ok } from '@/service/model/BaseModel'
import { priceOn } from '../datePrice'

/** Always the same list, so that a calendar keeps its month. */
const NO_DAYS: readonly DatePrice[] = []

/** A day of one line. The days on offer and the picked one are never another line's, and a day that is gone isn't picked any more. */
export class DayChoice extends Reactive {
  lineId: number | undefined
  day: DatePrice | undefined

  readonly prices = new Loader(
    async (): Promise<BaseModel<DatePrice[]>> => (this.lineId === undefined ? ok([]) : this.request(this.lineId)),
  )

  constructor(private readonly request: (lineId: number) => Promise<BaseModel<DatePrice[]>>) {
    super()
    watch(
      () => this.prices.data,
      (days) => {
        if (days) this.day &&= days.find(({ date }) => date === this.day?.date)
      },
    )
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

  pick(day: DatePrice | undefined): void {
    this.day = day
  }
}
