import { goodsOf } from '@/booking/promotion/sale'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { CardKind } from '@/service/model/kinds'
import { firstPicture } from '@/ui/media/gallery'
import { TourOrder } from '../order/TourOrder'

/** The order form of a tour in a group buy or a flash sale, for one adult and one child at most. */
export class GroupOrTimePackageReverseController extends Controller<'/GroupOrTimePackageReverse'> {
  private readonly offer = this.entry.argument.offer

  readonly goods = goodsOf(this.offer, CardKind.activityTour)
  readonly shown = { name: this.offer.name, picture: firstPicture(this.offer.assets) }
  readonly order = new TourOrder(this.entry, {
    ...this.entry.argument,
    most: 1,
    days: () => {
      const { offer, lineData } = this.entry.argument
      return MainService.groupOrTimeActivityLineInfo({ offer_id: offer.id, line_id: lineData.id })
    },
    request: (form) => MainService.groupOrTimeActivityPay({ combo_offer_id: this.offer.id, ...form }),
  })
}
