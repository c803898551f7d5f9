import { LoadingUtil } from '@/app/feedback/LoadingUtil'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { MapUtil } from '@/app/place/MapUtil'
import { navigator } from '@/navigation/Navigator'
import type { HotelInfoModel } from '@/service/api/hotel'
import { CHINA, countryOf, positionOf } from './hotelCountry'
import MapAppSheet from './MapAppSheet.vue'

/** Leads to a hotel in China with AMap; for one elsewhere the traveller chooses the map. */
export async function showNaviView(hotel: HotelInfoModel): Promise<void> {
  const [latitude, longitude] = positionOf(hotel)
  const country = await LoadingUtil.during(countryOf(hotel))
  if (country === null) return
  if (country === undefined) ToastUtil.showToast('获取位置失败')
  else if (country === CHINA) MapUtil.gotoAMapPath(longitude, latitude, hotel.name_cn ?? '')
  else await navigator.sheet(MapAppSheet, { longitude, latitude })
}
