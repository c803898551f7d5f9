import type { AdModel, AdvertPosition } from '@/service/api/app'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'
import { getImgUrl } from './getImgUrl'

export interface DrawnAdvert {
  readonly advert: AdModel
  /** The address of its picture, which the browser holds already. */
  readonly picture: string
}

/** Draws one of the adverts for a place by lot; none when there is none or its picture doesn't arrive. */
export async function drawAdvert(position: AdvertPosition): Promise<DrawnAdvert | undefined> {
  const answer = await MainService.getAdvertList({ position })
  const adverts = answer.code === SUCCESS ? (answer.data ?? []) : []
  const advert = adverts[Math.floor(Math.random() * adverts.length)]
  const picture = getImgUrl(advert?.img)
  return advert && (await hasArrived(picture)) ? { advert, picture } : undefined
}

async function hasArrived(address: string): Promise<boolean> {
  if (!address) return false
  const picture = new Image()
  picture.src = address
  return picture.decode().then(
    () => true,
    () => false,
  )
}
