import { DayChoice } from '@/booking/calendar/DayChoice'
import { canCombine } from '@/booking/choice/combinations'
import { NOT_PRICED, priceOn } from '@/booking/datePrice'
import { Reactive } from '@/navigation/Reactive'
import type { DatePrice } from '@/service/api/common'
import type { RideInfo, RideOption } from '@/service/api/ride'
import { formatFixed, multiplyAmount } from '@/util/money'
import type { RideKind } from '../kinds'

/** Stands for a group in which nothing is chosen. The line for option 7 of the first group has the key "7_0_0". */
const NONE = 0

/** What people have chosen in the sheet, with which the order form opens. */
export interface RideChoice {
  readonly lineId: number
  /** Each chosen option, with the title of its group. */
  readonly options: readonly { title: string; name: string }[]
  readonly day: DatePrice
  readonly number: number
}

/** What the user has chosen: at most one option of each group. Together they name a line, or none. */
export class RideOptionChoice extends Reactive {
  readonly date: DayChoice
  number = 1

  private chosenIds = [NONE, NONE, NONE]

  constructor(
    private readonly kind: RideKind,
    private readonly product: RideInfo,
  ) {
    super()
    this.date = new DayChoice((lineId) => kind.days(product.id, lineId))
    // Some products have a line for which people don't choose any option. It is chosen at once.
    void this.turnToLine()
  }

  /** The groups that have options to choose from. */
  get groups(): { place: number; title: string; options: RideOption[] }[] {
    return this.kind.groupTitles
      .map((title, place) => ({ place, title, options: this.product.type?.[place] ?? [] }))
      .filter(({ options }) => options.length)
  }

  get chosen(): RideChoice['options'] {
    return this.groups.flatMap(({ place, title, options }) =>
      options.filter((option) => this.isChosen(place, option)).map(({ name = '' }) => ({ title, name })),
    )
  }

  get total(): string {
    return this.date.day ? formatFixed(multiplyAmount(this.date.price, this.number)) : '0'
  }

  /** What the order form is opened with, or the words for what keeps people from ordering. */
  get result(): RideChoice | string {
    const { lineId, day } = this.date
    if (lineId === undefined || !day) return '请先选择类型和出发日期'
    return priceOn(day) === null ? NOT_PRICED : { lineId, day, options: this.chosen, number: this.number }
  }

  isChosen(group: number, { id }: RideOption): boolean {
    return id !== NONE && this.chosenIds[group] === id
  }

  /** Whether a line has this option together with those that are chosen in the other groups. */
  canCheck(group: number, { id }: RideOption): boolean {
    const onSale = Object.keys(this.product.lines ?? {}).map((key) => Object.fromEntries(key.split('_').entries()))
    const chosen = Object.fromEntries([...this.chosenIds.entries()].filter(([, one]) => one !== NONE))
    return canCombine(onSale, chosen, group, id)
  }

  toggle(group: number, option: RideOption): Promise<void> {
    this.chosenIds[group] = this.isChosen(group, option) ? NONE : option.id
    return this.turnToLine()
  }

  private turnToLine(): Promise<void> {
    return this.date.turnTo(this.product.lines?.[this.chosenIds.join('_')]?.id)
  }
}
