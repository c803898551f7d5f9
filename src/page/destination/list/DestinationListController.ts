import { ref } from 'vue'
import { pickAdvert } from '@/app/file/pickAdvert'
import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

/** The picture behind the page: an advert picked at random when the page is first opened. It stays until the app ends. */
const background = ref('')

async function loadBackground(): Promise<void> {
  const picked = await pickAdvert('areaMore')
  if (picked) background.value = picked.picture
}

export class DestinationListController extends Controller {
  readonly hotDestinations = new Loader(() => MainService.getHotDest())
  readonly countryList = new Loader(() => MainService.areaCountryChild())

  override onInit() {
    void this.load()
  }

  get bgImage(): string {
    return background.value
  }

  async load(): Promise<void> {
    if (!this.bgImage) void loadBackground()
    await Promise.all([this.countryList.load(), this.hotDestinations.load()])
  }
}
