import type { FlightCity, FlightOffer, FlightOrderDetail, OfferKey } from '@/service/api/flight'

/** How many adults, and how many children. */
export interface Party {
  readonly cNum: number
  readonly eNum: number
}

export interface FlightSearchArgs extends Party {
  readonly formCity: FlightCity
  readonly toCity: FlightCity
  readonly startDate: Date
  /** Makes it a return trip. */
  readonly endDate?: Date
  /** The chosen offer isn't booked: the list closes with it. */
  readonly isChoose?: boolean
}

export interface ReturnListArgs extends FlightSearchArgs {
  readonly endDate: Date
  /** The journeys that begin with the chosen way out. */
  readonly list: readonly FlightOffer[]
  readonly mark: string
  /** When they were searched, in milliseconds. */
  readonly foundAt: number
}

export interface FlightBookingArgs extends Party, OfferKey {
  /** The trip goes abroad. */
  readonly isExit: boolean
}

export interface FlightRequestArgs {
  readonly info: FlightOrderDetail
  /** It shows the request that was sent, instead of taking a new one. */
  readonly isEdit: boolean
}
