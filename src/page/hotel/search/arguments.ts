import type { HotelStay } from '@/app/place/HotelStay'
import type { HotelRegion } from '@/service/model/kinds'
import type { Position } from '@/util/place/gps'
import type { HotelConditionModel } from '../filter/condition'
import type { Destination } from '../home/Destination'

/** The form of the hotel home, as the result list gets it. */
export interface HotelSearchResultArguments {
  readonly type: HotelRegion
  readonly locationName: string
  readonly cityCode: string
  /** Where the phone is, if hotels are searched around it. */
  readonly position?: Position
  readonly hotelKey: string
  readonly stay: HotelStay
  readonly hotelConditionModel?: HotelConditionModel
}

export interface KeywordSearchArguments {
  /** Its code may still be looked up. */
  readonly destination: Destination
  readonly stay: HotelStay
}
