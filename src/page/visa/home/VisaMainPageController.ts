import { Loader, stateOfAll } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class VisaMainPageController extends Controller<'/home/visa'> {
  readonly banners = new Loader(() => MainService.getAdvertList({ position: 'visa' }))
  readonly hotAreas = new Loader(() => MainService.getVisaAreaList({ hot: 1 }))
  readonly description = new Loader(() => MainService.agreementInfo({ tag: 'visaDescription' }))

  /** It doesn't depend on `description`, as the page can be shown without that. */
  get showType() {
    return stateOfAll(this.banners, this.hotAreas)
  }

  override onInit() {
    this.bindData()
  }

  bindData(): void {
    for (const loader of [this.banners, this.hotAreas, this.description]) void loader.refresh()
  }
}
