import { Loader } from '@/app/state/Loader'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class TypePackageListPageController extends Controller<'/typeInfo'> {
  readonly title = this.entry.parameters.name ?? '精选线路'
  readonly packageList = new Loader(() => MainService.getPackageList({ sub_id: this.entry.argument ?? 0 }))

  override onInit() {
    void this.packageList.refresh()
  }
}
