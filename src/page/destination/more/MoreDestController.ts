import { ref } from 'vue'
import { drawAdvert } from '@/app/file/drawAdvert'
import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

/** The picture behind the page: an advert picked at random when the page is first opened. It stays until the app ends. */
const moreDestBgImage = ref('')

async function downloadMoreDestBg(): Promise<void> {
  const drawn = await drawAdvert('areaMore')
  if (drawn) moreDestBgImage.value = drawn.picture
}

export class MoreDestController extends Controller {
  readonly hotDestList = new Loader(() => MainService.getHotDest())
  readonly countryList = new Loader(() => MainService.areaCountryChild())

  override onInit() {
    void this.bindData()
  }

  get bgImage(): string {
    return moreDestBgImage.value
  }

  async bindData(): Promise<void> {
    if (!this.bgImage) void downloadMoreDestBg()
    await Promise.all([this.countryList.load(), this.hotDestList.load()])
  }
}
