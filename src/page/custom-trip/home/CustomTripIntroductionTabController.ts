import { ToastUtil } from '@/app/feedback/ToastUtil'
import { tellFailures } from '@/app/feedback/tellFailures'
import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { CustomTripType } from '@/service/model/kinds'

export class CustomTripIntroductionTabController extends Controller {
  requestType: CustomTripType = CustomTripType.personal
  readonly bannerList = new Loader(() => MainService.getAdvertList({ position: 'customPlay' }))
  readonly introduceText = new Loader(() =>
    MainService.getCustomTravelTextIntroduce({
      tag: this.requestType === CustomTripType.personal ? 'PersonalCustom' : 'TeamCustom',
    }),
  )

  override onInit() {
    this.keepChoices('requestType')
    tellFailures(this.introduceText, '获取定制游文本简介失败')
    void this.loadBanner()
    void this.introduceText.load()
  }

  /**
   * Until the text about the chosen type arrives, the one about the other type stays, so that the page doesn't jump. If
   * the request fails, it goes.
   */
  async chooseType(type: CustomTripType) {
    this.requestType = type
    await this.introduceText.load()
    if (this.introduceText.hasFailed) this.introduceText.data = undefined
  }

  private async loadBanner() {
    const answer = await this.bannerList.load()
    if (this.bannerList.hasFailed) ToastUtil.showToast(answer?.message ?? '')
  }
}
