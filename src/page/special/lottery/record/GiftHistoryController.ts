import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class GiftHistoryController extends Controller<'/GiftHistory'> {
  readonly gifts = new Loader(() => MainService.myGift())

  override onInit() {
    void this.gifts.refresh()
  }
}
