import type { FlightCity, FlightOrderDetail, OfferKey, OutboundOffer } from '@/service/api/flight'

/** `cNum` adults and `eNum` children. */
export interface PassengerCount {
  readonly cNum: number
  readonly eNum: number
}

export interface FlightListArgument extends PassengerCount {
  readonly formCity: FlightCity
  readonly toCity: FlightCity
  /** Like "2026-05-07". */
  readonly startDate: string
  /** Makes it a return trip. */
  readonly endDate?: string
  /** For a rebooking: the list closes with the chosen offer, instead of opening the page that books it. */
  readonly isChoose?: boolean
}

/** The outbound flights that somebody has chosen, with the return flights that can be booked with them. */
export interface FoundOutbound {
  readonly offer: OutboundOffer
  readonly mark: string
  /** When it was searched, in milliseconds. */
  readonly foundAt: number
}

export interface ReturnFlightListArgument extends FlightListArgument {
  readonly endDate: string
  readonly way: FoundOutbound
}

export interface FlightOrderFormArgument extends PassengerCount, OfferKey {
  /** The trip goes abroad. */
  readonly isInternational: boolean
}

export interface TicketRequestArgument {
  readonly info: FlightOrderDetail
  /** The page shows a request that was sent, instead of a form for a new one. */
  readonly isEdit: boolean
  /** The place in the order's list of the passenger whose refund the page shows. Without it, it shows the latest refund. */
  readonly passenger?: number
}
