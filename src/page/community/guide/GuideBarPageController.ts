import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class GuideBarPageController extends Controller {
  readonly bannerList = new Loader(() => MainService.getAdvertList({ position: 'guideBanner' }))
  readonly groupList = new Loader(() => MainService.jgDataV2())

  override onInit() {
    this.bindData()
  }

  bindData() {
    void this.bannerList.load()
    void this.groupList.load()
  }
}
