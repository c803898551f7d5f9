import type { EntryOf } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { OfferKey } from '@/service/api/product/flight'
import type { Fares } from '@/util/flight/flightFare'
import { isDomestic } from '@/util/flight/flightRegion'
import type { FlightSearchArgs } from '../arguments'
import { type ListedOffer, type Sort, sortList } from './listedOffer'

/** The offers of a list as they are shown; drawn by `OfferPage`. */
export class OfferList<Offer extends Fares> extends Reactive {
  sort: Sort = 'fastest'
  /** The offer that was tapped last. */
  tappedKey: string | undefined

  constructor(private readonly all: () => readonly ListedOffer<Offer>[]) {
    super()
  }

  get shown(): ListedOffer<Offer>[] {
    return sortList(this.all(), this.sort)
  }
}

export const goesAbroad = ({ formCity, toCity }: FlightSearchArgs): boolean =>
  !isDomestic(formCity.country_code) || !isDomestic(toCity.country_code)

/** The journey is complete: it is booked, or handed to whoever asked for one. */
export function takeOffer(list: EntryOf<'/PlaneList'>, key: OfferKey): void {
  const { cNum, eNum, isChoose } = list.argument
  if (isChoose) list.close(key)
  else void navigator.open('/PlaneInfo', { ...key, cNum, eNum, isExit: goesAbroad(list.argument) })
}
