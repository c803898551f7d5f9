import type { FlightCity, FlightOrderDetail, OfferKey, OutboundOffer } from '@/service/api/flight'

/** How many adults, and how many children. */
export interface Party {
  readonly cNum: number
  readonly eNum: number
}

export interface FlightSearchArgs extends Party {
  readonly formCity: FlightCity
  readonly toCity: FlightCity
  /** Like "2026-05-07". */
  readonly startDate: string
  /** Makes it a return trip. */
  readonly endDate?: string
  /** The chosen offer isn't booked: the list closes with it. */
  readonly isChoose?: boolean
}

/** A way out, with the journeys that begin with it. */
export interface FoundWay {
  readonly offer: OutboundOffer
  readonly mark: string
  /** When it was searched, in milliseconds. */
  readonly foundAt: number
}

export interface ReturnListArgs extends FlightSearchArgs {
  readonly endDate: string
  readonly way: FoundWay
}

export interface FlightBookingArgs extends Party, OfferKey {
  /** The trip goes abroad. */
  readonly isExit: boolean
}

export interface FlightRequestArgs {
  readonly info: FlightOrderDetail
  /** It shows the request that was sent, instead of taking a new one. */
  readonly isEdit: boolean
  /** The place of the passenger whose refund it shows, if that may not be the last one. */
  readonly passenger?: number
}
