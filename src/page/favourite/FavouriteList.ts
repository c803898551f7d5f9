import { ToastUtil } from '@/app/feedback/ToastUtil'
import { translate } from '@/app/feedback/translation'
import { action } from '@/app/state/action'
import { Pager } from '@/app/state/Pager'
import { ask } from '@/navigation/ask'
import { Reactive } from '@/navigation/Reactive'
import { SUCCESS } from '@/service/model/BaseModel'
import type { Family, Favourite } from './families'

/** The favourites under one tab. */
export class FavouriteList extends Reactive {
  readonly rows = new Pager((page) => this.family.load(page))

  constructor(private readonly family: Family) {
    super()
    void this.rows.refresh()
  }

  readonly remove = action(async ({ id }: Favourite) => {
    if ((await ask({ title: '提示', content: '是否取消收藏', cancel: '取消', confirm: '确定' })) !== 'confirm') return
    // The same request would add what was taken out elsewhere.
    if (!(await this.rows.renewal.isPresent())) return ToastUtil.showToast(translate('httpError'))
    if (!this.rows.items.some((row) => row.id === id)) return
    const { code, message } = await this.family.toggle(id)
    if (code !== SUCCESS) return ToastUtil.showToast(message || '取消失败')
    ToastUtil.showToast((this.family.quotesAnswer && message) || '取消成功')
    // At once: a second "取消收藏" on a row that lingers would add it again.
    this.rows.remove((row) => row.id === id)
  })
}
