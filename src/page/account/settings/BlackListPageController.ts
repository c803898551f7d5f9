import { succeeds } from '@/app/feedback/succeeds'
import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import type { BlockedUser } from '@/service/api/account'
import * as MainService from '@/service/MainService'

export class BlackListPageController extends Controller<'/BlackListPage'> {
  readonly list = new Pager((page) => MainService.blackList({ page }))
  /** Several removals can be under way, but only one for each user. */
  readonly leaving = new Set<BlockedUser['id']>()

  override onInit() {
    void this.list.refresh()
  }

  async remove({ id }: BlockedUser) {
    if (this.leaving.has(id)) return
    this.leaving.add(id)
    const hasLeft = await succeeds(MainService.removeBlackList({ user_id: id ?? 0 }), '移除失败', '移除成功')
    this.leaving.delete(id)
    if (hasLeft) this.list.remove((user) => user.id === id)
  }
}
