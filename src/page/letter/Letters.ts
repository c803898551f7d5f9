import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Conversation } from '@/component/chat/Conversation'
import { isLetterOf, letterKey, storedMessages, storeMessages } from '@/component/chat/storedMessages'
import { PLATFORM } from '@/service/chat/ChatSocket'
import { type ChatMessage, type ChatType, Party } from '@/service/chat/chatMessage'
import * as MainService from '@/service/MainService'

/** The letters between the user and one other. */
export class Letters extends Conversation {
  /** Stays true when the connection breaks: only a failed reconnect stops the sending. */
  private socketConnected = false
  /** The letters of this phone's other accounts under the same key. They are stored again along with the user's. */
  private foreign: ChatMessage[] = []

  constructor(private readonly peerId: number) {
    super()
    this.shareWithTabs(letterKey(peerId))
    this.onConnectionEvent('connect', () => {
      this.socketConnected = true
      void this.backlog.catchUp()
    })
    this.onConnectionEvent('connect_error', () => {
      this.socketConnected = false
    })
  }

  protected async trySending(type: ChatType, content: string): Promise<boolean> {
    if (!this.isOpen) return false
    if (!this.socketConnected) {
      ToastUtil.showToast('socket服务连接失败,请退出后重试~')
      return false
    }
    const mark = await this.marks.take()
    if (!mark) return false
    this.addAndDeliver({ mark, type, content, to_type: Party.user, to_id: this.peerId, platform: PLATFORM })
    return true
  }

  protected isFromPeer({ from_type, from_id }: ChatMessage): boolean {
    return from_type === Party.user && from_id === this.peerId
  }

  askForGroup() {
    return MainService.getLetterGroupId({ to_id: this.peerId })
  }

  protected readStored(): ChatMessage[] {
    const stored = storedMessages(letterKey(this.peerId))
    const isMine = isLetterOf(this.userId)
    this.foreign = stored.filter((letter) => !isMine(letter))
    return stored.filter(isMine)
  }

  protected writeStored(): void {
    storeMessages(letterKey(this.peerId), this.messageList, this.foreign)
  }

  /**
   * Returns whether the letters can be shown. They can't if none are stored and the back end doesn't answer: an empty
   * page would say that there are none.
   */
  protected async prepare(history: Promise<unknown>): Promise<boolean> {
    await history
    return (await this.backlog.catchUp()) || this.messageList.length > 0
  }

  /**
   * Called when the stored letters were changed elsewhere. If none are left, the user has deleted the conversation, on
   * another page or in another tab: it then begins anew here.
   */
  protected override takeOver(stored: ChatMessage[]): void {
    if (stored.length === 0 && this.messageList.length > 0) void this.load()
    else super.takeOver(stored)
  }

  protected onConfirmed(): void {
    if (!this.hasAddedMissed) this.labelTime()
  }
}
