import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

export class GoodsListController extends Controller<'/home/shopList'> {
  title = ''

  readonly goods = new Pager(async (page) => {
    const answer = await MainService.goodsOtherList({ id: this.entry.argument, page })
    if (page === 1 && answer.code === SUCCESS) this.title = answer.data?.name ?? ''
    return answer
  })

  override onInit() {
    void this.goods.refresh()
  }
}
