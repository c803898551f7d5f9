import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class GoodsSearchResultController extends Controller<'/GoodsSearchResult'> {
  /** What stands in the field. Further pages go on with the word that was searched. */
  text = this.entry.argument ?? ''
  private word = this.text

  readonly goods = new Pager((page) => MainService.goodsList({ page, search: this.word }))

  override onInit() {
    void this.goods.refresh()
  }

  search(): void {
    const isNew = this.text !== this.word
    this.word = this.text
    void (isNew ? this.goods.refresh({ clear: true }) : this.goods.pull())
  }
}
