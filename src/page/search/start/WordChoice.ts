import { ToastUtil } from '@/app/feedback/ToastUtil'
import type { RecentList } from '@/app/history/RecentList'
import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import * as MainService from '@/service/MainService'
import type { SearchType } from '@/service/model/kinds'

/**
 * The choice of a word to search for: a typed, a recent or a popular one. It is remembered exactly as it is, blanks
 * included.
 */
export class WordChoice extends Reactive {
  readonly hotList = new Loader(() => MainService.searchWords({ type: this.type }))
  text = ''

  constructor(
    private readonly type: SearchType,
    readonly history: RecentList<string>,
    private readonly onChosen: (word: string) => void,
    private readonly finds?: (word: string) => Promise<boolean>,
  ) {
    super()
    void this.hotList.load()
  }

  submit(by: 'key' | 'button'): void {
    if (!this.text && by === 'button') ToastUtil.showToast('请输入搜索内容')
    void this.choose(this.text)
  }

  async choose(word: string | undefined): Promise<void> {
    if (!word) return
    this.text = word
    if (this.finds && !(await this.finds(word))) return
    this.history.add(word)
    this.onChosen(word)
  }
}
