import type { Offer } from '@/service/api/promotion'
import { ok } from '@/service/model/BaseModel'
import { NOT_QUOTED } from '@/util/money'

/** A tour in a promotion takes these from the offer, and a tour at its everyday price from its own record. */
export const fromOffer = (offer: () => Offer | undefined) => ({
  gallery: () => offer()?.assets ?? [],
  lines: async () => ok(offer()?.lines ?? []),
  lowPrice: () => offer()?.price ?? NOT_QUOTED,
})
