import type { PickedGift } from '@/booking/promotion/gift/GiftChoice'
import type { Combo, Deal } from '@/service/api/promotion'
import type { TourChoice } from '@/service/api/tour'

// What the order forms of promoted tours are opened with. A form keeps it, even if the page below loads the offer
// again.

export interface DealTourChoice extends TourChoice {
  readonly offer: Deal
}

export interface ComboTourChoice extends TourChoice {
  readonly offer: Combo
  readonly gifts: readonly PickedGift[]
}
