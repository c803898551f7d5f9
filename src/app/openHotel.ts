import { navigator } from '@/navigation/Navigator'
import type { HotelSearchModel } from '@/service/api/hotel'
import { HotelRegion } from '@/service/kinds'
import { AppTime } from './AppTime'
import { HotelStay } from './HotelStay'

/** Opens a hotel that wasn't searched for: for the coming night and one adult. */
export function openHotel(hotelSearchModel: HotelSearchModel): void {
  const stay = new HotelStay(new Date(AppTime.milliServerNow))
  void navigator.open('/home/details', { type: HotelRegion.domestic, hotelSearchModel, stay })
}
