import { shortAirportName } from '@/booking/flight/route'
import type { FlightOffer, FlightSegment, OutboundOffer } from '@/service/api/flight'
import { type Fares, fareOf } from '@/util/flight/flightFare'
import { formatDuration, getTotalTime, waitBetween } from '@/util/flight/flightTime'

/** An offer as a list shows it, with either its outbound or its return flights. */
export interface ListedOffer<Offer extends Fares = Fares> {
  readonly key: string
  readonly offer: Offer
  readonly segments: readonly FlightSegment[]
}

export const listOutbound = (offer: OutboundOffer): ListedOffer<OutboundOffer> => ({
  key: offer.data ?? '',
  offer,
  segments: offer.fromSegments ?? [],
})

export const listReturn = (offer: FlightOffer): ListedOffer<FlightOffer> => ({
  key: offer.data ?? '',
  offer,
  segments: offer.retSegments ?? [],
})

export type Sort = 'fastest' | 'cheapest' | 'direct'

export function sortList<Listed extends ListedOffer>(list: readonly Listed[], sort: Sort): Listed[] {
  if (sort === 'direct') return list.filter(({ segments }) => segments.length <= 1 && !segments[0]?.stops)
  const measure = ({ offer, segments }: Listed) =>
    sort === 'fastest' ? getTotalTime(segments) : fareOf(offer, 'adult')
  return list.toSorted((one, other) => measure(one) - measure(other))
}

const CABINS: Record<string, string> = { Y: '经济舱', F: '头等舱', Q: '商务舱' }
const LONGEST_NAME = 6

export const cabinOf = ([first]: readonly FlightSegment[]): string => CABINS[first?.cabinGrade ?? ''] ?? '未知舱位'

/** The airlines of these flights, each one once, in flying order. */
export function airlinesOf(segments: readonly FlightSegment[]): { carrier?: string; name: string }[] {
  return segments
    .filter(({ carrier }, place) => segments.findIndex((other) => other.carrier === carrier) === place)
    .map(({ carrier, aviationName }) => {
      const name = aviationName ?? ''
      return { carrier, name: name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME)}…` : name }
    })
}

/** The three lines between take-off and landing; none for a direct flight. */
export function middleOf(segments: readonly FlightSegment[]): [wait: string, kind: string, place: string] | undefined {
  const [first, second] = segments
  if (segments.length > 2) return ['', `${segments.length - 1}次中转`, '']
  if (first && second) return [formatDuration(waitBetween(first, second)), '中转', shortAirportName(first.reachAirport)]
  return first?.stopCity?.length
    ? [String(first.stopCities ?? '') ? '' : '0m', '经停', first.stopCity.join(', ')]
    : undefined
}
