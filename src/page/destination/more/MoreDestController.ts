import { Loader } from '@/app/state/Loader'
import { Application } from '@/app/user/Application'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class MoreDestController extends Controller {
  readonly hotDestList = new Loader(() => MainService.getHotDest())
  readonly countryList = new Loader(() => MainService.areaCountryChild())

  override onInit() {
    void this.bindData()
  }

  /** It is drawn once, and stays for as long as the app runs. */
  get bgImage(): string {
    return Application.moreDestBgImage
  }

  async bindData(): Promise<void> {
    if (!this.bgImage) void Application.downloadMoreDestBg()
    await Promise.all([this.countryList.refresh(), this.hotDestList.refresh()])
  }
}
