import type { HotelStay } from '@/app/place/HotelStay'
import type { HotelInfoModel, HotelRooms, RoomPriceModel } from '@/service/api/hotel'
import type { HotelRegion } from '@/service/model/kinds'

export interface ReservationArguments {
  readonly type: HotelRegion
  readonly hotelInfo: HotelInfoModel
  readonly room: RoomPriceModel
  /** One of the room's, priced for the stay. */
  readonly plan: HotelRooms
  readonly stay: HotelStay
}
