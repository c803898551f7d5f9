import { Loader, stateOfAll } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class DestBarPageController extends Controller {
  readonly bannerList = new Loader(() => MainService.getAdvertList({ position: 'destBanner' }))
  readonly hotDestList = new Loader(() => MainService.getHotDest())
  readonly countryList = new Loader(() => MainService.areaCountryChild({ hot: 0 }))

  override onInit() {
    this.bindData()
  }

  get state() {
    const state = stateOfAll(this.hotDestList, this.countryList)
    return state === 'success' && !this.hotDestList.data?.length && !this.countryList.data?.length ? 'empty' : state
  }

  bindData() {
    void this.bannerList.refresh()
    void this.hotDestList.refresh()
    void this.countryList.refresh()
  }
}
