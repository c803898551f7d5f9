import type { HotelStay } from '@/app/place/HotelStay'
import type { HotelRegion } from '@/service/model/kinds'
import type { Position } from '@/util/place/gps'
import type { HotelFilter } from '../filter/hotelFilter'
import type { HotelDestination } from '../home/HotelDestination'

/** What people have filled in on the hotels' home page, for the list of results. */
export interface HotelListArgument {
  readonly type: HotelRegion
  readonly locationName: string
  readonly cityCode: string
  /** Where the phone is, if hotels are searched around it. */
  readonly position?: Position
  readonly hotelKey: string
  readonly stay: HotelStay
  readonly hotelConditionModel?: HotelFilter
}

export interface HotelSearchArgument {
  /** The code of its city may still be missing: whoever searches there looks it up. */
  readonly destination: HotelDestination
  readonly stay: HotelStay
}
