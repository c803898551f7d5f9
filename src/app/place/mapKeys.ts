import * as MainService from '@/service/MainService'
import { dataOf } from '@/service/model/BaseModel'

/** The keys of the web services that name a place. */
export const mapKeys = {
  baidumap: String(import.meta.env.VITE_BAIDU_MAP_KEY ?? ''),
  amap: String(import.meta.env.VITE_AMAP_KEY ?? ''),
}

/** Takes over the keys that the back end has. */
export async function initMap(): Promise<void> {
  const newest = dataOf(await MainService.getMapKey())
  mapKeys.baidumap = newest?.baidumap?.webKey ?? mapKeys.baidumap
  mapKeys.amap = newest?.amap?.webKey ?? mapKeys.amap
}
