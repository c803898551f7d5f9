import { Loader } from '@/app/Loader'
import { RecentList } from '@/app/RecentList'
import { ToastUtil } from '@/app/ToastUtil'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

/** Finds a word for the list that opened it; that list does the searching. */
export class OtherSearchController extends Controller<'/OtherSearch'> {
  readonly history = RecentList.ofWords(`otherWordsList${this.entry.argument}`)
  readonly hotWords = new Loader(() => MainService.searchWords({ type: this.entry.argument }))

  text = ''

  override onInit() {
    void this.hotWords.refresh()
  }

  submit(): void {
    if (this.text) this.search(this.text)
    else ToastUtil.showToast('请输入搜索内容')
  }

  search(word: string | undefined): void {
    if (!word) return
    this.text = word
    this.history.add(word)
    this.entry.close(word)
  }
}
