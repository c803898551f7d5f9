import { Pager } from '@/app/Pager'
import { Controller } from '@/navigation/controller'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'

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
