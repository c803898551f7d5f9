import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

const stateOfList = ({ data, state }: Loader<unknown[]>) => (data?.length === 0 ? 'empty' : state)

export class DestBarPageController extends Controller {
  readonly bannerList = new Loader(() => MainService.getAdvertList({ position: 'destBanner' }))
  readonly hotDestList = new Loader(() => MainService.getHotDest())
  readonly countryList = new Loader(() => MainService.areaCountryChild({ hot: 0 }))

  override onInit() {
    this.bindData()
  }

  /** Where both lists failed, one offer to try again does for them. */
  get hotState() {
    const state = stateOfList(this.hotDestList)
    return state === 'error' && this.countryState === 'error' ? 'empty' : state
  }

  get countryState() {
    return stateOfList(this.countryList)
  }

  /** There is nothing to show: one way to try again is enough. */
  get hasFailed() {
    return this.hotState === 'error' && this.countryState === 'error'
  }

  bindData() {
    void this.bannerList.refresh()
    void this.hotDestList.refresh()
    void this.countryList.refresh()
  }
}
