import { succeeds } from '@/app/feedback/succeeds'
import { action } from '@/app/state/action'
import { Pager, rowsIn } from '@/app/state/Pager'
import { findViewerId } from '@/app/user/findViewerId'
import { deleteStoredLetters } from '@/component/chat/storedMessages'
import { navigator } from '@/navigation/Navigator'
import type { LetterUser } from '@/service/api/message'
import * as MainService from '@/service/MainService'
import { canSendTo } from './conversationRules'

/** The people with whom letters were exchanged. */
export class Conversations {
  readonly list: Pager<LetterUser>

  constructor(isShown: () => boolean) {
    this.list = new Pager(
      (page) => rowsIn(MainService.getLetterUsers({ page }), (data) => ({ total: data.total, result: data.list })),
      { refetches: 'always', isShown },
    )
  }

  open(user: LetterUser) {
    const { id, nickname, avatar } = user
    this.list.change((row) => row.id === id, { unread: 0 })
    void navigator.open('/PrivateLetterPage', { otherUserInfo: { id, nickname, avatar }, canSend: canSendTo(user) })
  }

  readonly togglePin = action(
    async (user: LetterUser) => {
      const pins = user.is_top !== 1
      const request = MainService.topLetterUsers({ uid: user.id, top_type: pins ? 'top' : 'un-top' })
      if (!(await succeeds(request, '操作失败', { success: pins ? '置顶成功' : '取消置顶' }))) return
      const moved = { ...user, is_top: Number(pins) }
      const others = this.list.items.filter(({ id }) => id !== user.id)
      this.list.items = pins ? [moved, ...others] : [...others, moved]
    },
    ({ id }) => id,
  )

  async remove({ id }: LetterUser) {
    if (!(await succeeds(MainService.deleteLetterUsers({ uid: id }), '删除失败'))) return
    this.list.remove((row) => row.id === id)
    deleteStoredLetters(await findViewerId(), id)
  }
}
