import { LoadingUtil } from '@/app/feedback/LoadingUtil'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { findPlace } from '@/app/place/findPlace'
import { MapUtil } from '@/app/place/MapUtil'
import { navigator } from '@/navigation/Navigator'
import type { HotelInfoModel } from '@/service/api/product/hotel'
import { within } from '@/util/async/wait'
import type { Position } from '@/util/place/gps'
import MapAppSheet from './MapAppSheet.vue'

/** A browser opens a new tab only shortly after the tap. */
const PATIENCE = 3000

/** Empty where the service knows none; nothing when it can't be asked. */
const countryAt = (position: Position) =>
  findPlace(position).then(
    (place) => place?.country ?? '',
    () => undefined,
  )

/** Leads to a hotel in China with AMap; for one elsewhere the traveller chooses the map. */
export async function showNaviView(hotel: HotelInfoModel): Promise<void> {
  const [latitude, longitude] = [Number(hotel.latitude) || 0, Number(hotel.longitude) || 0]
  const country = await LoadingUtil.during(within(PATIENCE, countryAt([latitude, longitude])))
  if (country === null) return
  if (country === undefined) ToastUtil.showToast('获取位置失败')
  else if (country === '中国') MapUtil.gotoAMapPath(longitude, latitude, hotel.name_cn ?? '')
  else await navigator.sheet(MapAppSheet, { longitude, latitude })
}
