import type { AdModel, AdvertPosition } from '../src/service/api/app.ts'
import { picture } from './picture.ts'

/** How an advert's address is opened. */
// 1: outside the app
const IN_APP = 2

const adverts: Record<AdvertPosition, AdModel[]> = {
  appStart: [
    {
      id: 1,
      title: '从峭壁间驶向日出',
      img: picture('start-cliff-gate'),
      type: IN_APP,
      url: '/packageInfo?1',
      showtime: 3,
    },
  ],
  appLogin: [],
  areaMore: [],
  homeBanner: [],
  appRecommend: [],
  guideBanner: [],
  strategyBanner: [],
  destBanner: [],
  customPlay: [],
  appSharePlacard: [],
  specialHolidayActivities: [],
  appFlight: [],
  shopBanner: [],
  hotelBanner: [],
  visa: [],
}

export const advertsAt = (position: string): AdModel[] =>
  (adverts[position as AdvertPosition] ?? []).map((advert) => ({ ...advert, position }))
