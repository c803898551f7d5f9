import type { HotelStay } from '@/app/place/HotelStay'
import type { HotelInfoModel, HotelRooms, RoomPriceModel } from '@/service/api/hotel'
import type { HotelRegion } from '@/service/model/kinds'

export interface ReservationArguments {
  readonly type: HotelRegion
  readonly hotelInfo: HotelInfoModel
  readonly room: RoomPriceModel
  /** The plan that was chosen for the room, with its price for these nights. */
  readonly plan: HotelRooms
  readonly stay: HotelStay
}
