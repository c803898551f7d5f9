import { type Page, Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import { ContentType, type StrategyPost } from '@/service/api/note'
import * as MainService from '@/service/MainService'
import { type BaseModel, ok } from '@/service/model/BaseModel'
import { VIDEO_SEARCH } from '../searches'

const PAGE_SIZE = 100

/** The video notes that one word finds. */
export class VideoSearchInfoController extends Controller<'/VideoSearchInfoPage'> {
  readonly resultList: Pager<StrategyPost> = new Pager((page) => this.load(page))
  /** What stands in the field. */
  searchText = this.entry.argument

  /** The word of the first page: the later ones must be its own. */
  private word = ''

  override onInit() {
    void this.resultList.refresh()
  }

  search() {
    if (!this.searchText) return
    void this.resultList.refresh({ clear: true })
    if (this.searchText.trim()) VIDEO_SEARCH.history.add(this.searchText.trim())
  }

  beginAnew() {
    void this.entry.replace(VIDEO_SEARCH.entry)
  }

  private async load(page: number): Promise<BaseModel<Page<StrategyPost>>> {
    // What is only read again stays with its word.
    if (page === 1 && this.resultList.isLoading) this.takeWord()
    if (!this.word) return ok([])
    return MainService.strategyList({ page, page_size: PAGE_SIZE, search: this.word, type: ContentType.video })
  }

  /** Also at a pull, which else keeps the rows until the new ones are there. */
  private takeWord() {
    if (!this.searchText || this.searchText === this.word) return
    this.word = this.searchText
    this.resultList.clear()
  }
}
