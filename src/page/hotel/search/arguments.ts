import type { HotelStay } from '@/app/place/HotelStay'
import type { HotelRegion } from '@/service/model/kinds'
import type { Position } from '@/util/place/gps'
import type { HotelConditionModel } from '../filter/condition'

/** The form of the hotel home, as the result list and the keyword search get it. */
export interface HotelSearchResultArguments {
  readonly type: HotelRegion
  readonly locationName: string
  readonly cityCode: string
  /** Of the phone, where the destination came from it. */
  readonly position?: Position
  readonly hotelKey: string
  readonly stay: HotelStay
  readonly hotelConditionModel?: HotelConditionModel
}
