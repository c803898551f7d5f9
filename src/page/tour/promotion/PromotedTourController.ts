import { findViewerId } from '@/app/user/findViewerId'
import type { SaleClock } from '@/booking/promotion/SaleClock'
import type { ButtonFace } from '@/booking/promotion/sale'
import type { PageName } from '@/navigation/pages'
import type { Offer, OfferLine } from '@/service/api/product/promotion'
import { type BaseModel, ok } from '@/service/model/BaseModel'
import type { ShowType } from '@/ui/EmptyView.vue'
import { TourPageController } from '../TourPageController'

/** A tour in a promotion, whose record brings the gallery and the lines; shown by `PromotedTourPage`. */
export abstract class PromotedTourController<Name extends PageName> extends TourPageController<Name> {
  abstract readonly offer: Offer | undefined
  abstract readonly clock: SaleClock
  abstract readonly showType: ShowType
  abstract readonly tags: string[]
  /** What the chat offers as a card. */
  abstract readonly goods: Record<string, unknown>
  abstract readonly buttonFace: ButtonFace

  /** The first load, and the retry. */
  abstract bindData(): Promise<void>
  abstract tapMainButton(): void
  abstract toShare(): void

  get bannerList(): string[] {
    return this.offer?.assets ?? []
  }

  override onInit() {
    super.onInit()
    // The groups mark the user, and the forms begin with their name.
    void findViewerId()
    void this.bindData()
  }

  protected async requestLines(): Promise<BaseModel<OfferLine[]>> {
    return ok(this.offer?.lines ?? [])
  }
}

export type PromotedTour = Omit<PromotedTourController<PageName>, 'entry'>
