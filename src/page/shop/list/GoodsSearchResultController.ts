import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class GoodsSearchResultController extends Controller<'/GoodsSearchResult'> {
  /** The text in the search field. Further pages of the list use `word`, for which the user has searched last. */
  text = this.entry.argument ?? ''
  private word = this.text

  readonly goods = new Pager((page) => MainService.goodsList({ page, search: this.word }))

  override onInit() {
    void this.goods.load()
  }

  search(): void {
    const isNew = this.text !== this.word
    this.word = this.text
    void (isNew ? this.goods.load({ clear: true }) : this.goods.pull())
  }
}
