import type { PickedGift } from '@/booking/promotion/gift/GiftChoice'
import type { Activity, Combo } from '@/service/api/promotion'
import type { TourChoice } from '@/service/api/tour'

// A form keeps what it was opened with, whatever the page below loads meanwhile.

export interface ActivityTourChoice extends TourChoice {
  readonly offer: Activity
}

export interface ComboTourChoice extends TourChoice {
  readonly offer: Combo
  readonly gifts: readonly PickedGift[]
}
