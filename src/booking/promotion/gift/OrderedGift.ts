import type { ChosenGift } from '@/service/api/promotion'
import * as MainService from '@/service/MainService'
import { ProductType } from '@/service/model/kinds'
import { TextUtil } from '@/util/text'
import { renewDay } from '../../calendar/renewDay'
import { Journey } from '../../journey/Journey'
import type { PickedGift } from './GiftChoice'

const NO_END = { info: null, address: null }

/** A gift on an order form; shown by `GiftOrderCard`. What is typed for it goes with the form. */
export class OrderedGift {
  /** It stays empty unless the gift is a transfer. */
  readonly journey = new Journey()

  constructor(readonly picked: PickedGift) {
    if (this.isTransfer) this.journey.fix(picked.line)
  }

  get isTransfer(): boolean {
    return this.picked.gift.type === ProductType.transfer
  }

  /** A ride's form accepts blanks as text. */
  get lacksTextBesideRide(): boolean {
    return this.isTransfer && this.journey.complaint !== undefined
  }

  get lacksTextBesideTour(): boolean {
    const { start, end, flight } = this.journey
    return this.isTransfer && [start, end, flight].some(TextUtil.isEmpty)
  }

  get besideRide(): ChosenGift {
    return { ...this.ids, ...this.journey.ends }
  }

  /** The flight and the typed address go together, under the name of the end that the line fixes. */
  get besideTour(): ChosenGift {
    const { isPickUp, ends } = this.journey
    return {
      start_address: this.isTransfer && isPickUp ? ends.end_address : NO_END,
      end_address: this.isTransfer && !isPickUp ? ends.start_address : NO_END,
      ...this.ids,
    }
  }

  /** Another day has begun. */
  renewDay(): Promise<void> {
    const { gift, line, day } = this.picked
    return renewDay(day, () => MainService.getCombinationGiftsPrice({ offer_package_id: gift.id, line_id: line.id }))
  }

  private get ids() {
    const { gift, day } = this.picked
    return { combo_offer_package_id: gift.id, price_id: day.id ?? 0 }
  }
}
