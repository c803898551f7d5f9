import { markRaw, toRaw } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { AppTime } from '@/app/time/AppTime'
import { findViewerId } from '@/app/user/findViewerId'
import { Reactive } from '@/navigation/Reactive'
import { isInForeground, onBackground } from '@/platform/phone/lifeCycle'
import { preferences } from '@/platform/storage/preferences'
import type { ChatGroup } from '@/service/api/service-chat'
import { type ConnectionEvent, ConsultSocket, type Envelope } from '@/service/chat/ConsultSocket'
import {
  ChatType,
  type ConsultMessage,
  Delivery,
  isUnconfirmed,
  type MessageMark,
  type MessageStatus,
  type Outgoing,
  Party,
  type ServerEvents,
} from '@/service/chat/consult'
import { expireAll, reloadVisible } from '@/service/connection/changes'
import { forgetWithUser } from '@/service/connection/session'
import * as MainService from '@/service/MainService'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { DateUtl, HOUR } from '@/util/time'
import { Backlog } from './Backlog'
import { MarkPool } from './MarkPool'
import { Outbox } from './Outbox'
import { readMessages } from './storedMessages'

/** How many stored messages get their delivery status refreshed. */
const STATUS_CHECKS = 30
/** Older messages are only sent again when the user asks for it. */
const RESENT_WITHIN_MS = HOUR
/**
 * So long after a change the history is written, with all that has changed since. Each write takes the whole of it, and
 * after years that blocks the app for a moment: a tap on 发送 would show nothing meanwhile.
 */
const STORED_WITHIN_MS = 500

export const markOf = ({ mark, time }: MessageMark): MessageMark => ({ mark, time })

/** The back end's times order a chat, the same for both sides. What is on its way gets its time there. */
const placeOf = ({ status, time }: ConsultMessage) =>
  status === Delivery.sending ? Number.POSITIVE_INFINITY : Number(time) || 0

/** Chats with changes that aren't written yet. */
const unstored = new Set<Conversation>()

// Letters stay on the phone for the user's next login, and after a logout it is too late to write them. The chat with
// customer service is removed right after this.
forgetWithUser(() => {
  for (const chat of unstored) chat.storeNow()
})

const listIn = <Item>(list: Item[] | undefined): Item[] => (Array.isArray(list) ? list.filter(Boolean) : [])

/**
 * The messages of a chat, kept in step with the phone's storage and the chat server. With whom it is, where it is stored
 * and when it may send is said by the class built on it.
 */
export abstract class Conversation extends Reactive {
  /** The oldest first. */
  messageList: ConsultMessage[] = []
  state: 'loading' | 'success' | 'error' = 'loading'
  userId = 0

  readonly marks = markRaw(new MarkPool())
  protected readonly socket = markRaw(new ConsultSocket())
  private readonly outbox = markRaw(new Outbox(this.socket, this.fail))
  protected readonly backlog = markRaw(new Backlog(this, this.socket))
  /** The back end had messages that the phone didn't know. */
  protected hasPulled = false

  private readonly person = MainService.personHere()
  private hasEnded = false
  /**
   * What the user has sent and the list doesn't show as sending: a picture is uploaded, a text waits for its mark or goes on
   * to somebody else.
   */
  private underWay = 0
  /** How much of what the user has sent didn't get through. */
  failures = 0
  private needsTimeLabel = true
  /** Socket events from before the stored messages were loaded. */
  private readonly earlyEvents: (() => void)[] = []
  /** Messages that the server refused are sent again only at a tap. */
  private readonly refused = new Set<string>()
  private stopSharing = () => {}
  /** A phone may end a hidden app without a word. A reload and a closed tab hide it, too. */
  private readonly stopStoringWhenHidden = onBackground(this.storeNow)

  constructor() {
    super()
    this.on('receiveMsg', ({ data }) => readMessages([data]).forEach(this.receive))
    this.on('send', ({ data }) => data && this.confirm(data))
    this.on('service', ({ data }) => data && this.hearOfOwn([{ mark: data.mark, status: Delivery.delivered }]))
    this.on('read', ({ data }) => this.hearOfOwn(listIn(data?.marks).map((mark) => ({ mark, status: Delivery.read }))))
    this.on('msg_status', ({ data }) => this.raise(listIn(data)))
    this.on('validationError', this.refuse)
    this.onConnectionEvent('connect', this.sendAgain)
    this.socket.onConnectionEvent('connect', () => this.state === 'error' && void this.load())
  }

  /** The socket also brings messages of the user's other chats. */
  protected abstract isFromPeer(message: ConsultMessage): boolean
  /** Puts a message of the user's in the list, on its way. Returns whether it stands there. */
  protected abstract put(type: ChatType, content: string): Promise<boolean>
  abstract askForGroup(): Promise<BaseModel<ChatGroup>>
  protected abstract readStored(): ConsultMessage[]
  protected abstract writeStored(): void
  /**
   * What else the chat needs before it is shown; `history` settles when the stored messages are there. Returns whether it
   * can be shown.
   */
  protected abstract prepare(history: Promise<unknown>): Promise<boolean>
  /** The server has a message that was sent here. */
  protected abstract onConfirmed(): void

  /** It hasn't ended, and its user is still here. */
  get isOpen(): boolean {
    return !this.hasEnded && this.isSameUser
  }

  get isSameUser(): boolean {
    return this.person === MainService.personHere()
  }

  get last(): ConsultMessage | undefined {
    return this.messageList.at(-1)
  }

  /** The time of a new message: never before the last one, though the server's time is only estimated. */
  get now(): number {
    return Math.max(AppTime.milliServerNow, this.last?.time ?? 0)
  }

  /** Something that the user has sent hasn't arrived yet, nor failed. */
  get isSending(): boolean {
    return this.underWay > 0 || this.sending.length > 0
  }

  private get sending(): ConsultMessage[] {
    return this.messageList.filter((message) => message.status === Delivery.sending && this.isOwn(message))
  }

  isOwn({ from_type, from_id }: ConsultMessage): boolean {
    return from_type === Party.user && from_id === this.userId
  }

  async load(): Promise<void> {
    this.state = 'loading'
    this.userId = await findViewerId()
    if (!this.userId) {
      this.state = 'error'
      return
    }
    const history = Promise.all([this.restore(), this.backlog.findGroup()])
    const [isReady] = await Promise.all([this.prepare(history), this.marks.refill()])
    this.state = isReady ? 'success' : 'error'
    if (!isReady) return
    for (const hear of this.earlyEvents.splice(0)) if (this.isOpen) hear()
  }

  /** Returns whether it stands in the list. */
  send(type: ChatType, content: string): Promise<boolean> {
    return this.follow(() => this.put(type, content))
  }

  sendPicture(picture: File): Promise<boolean> {
    return this.follow(async () => {
      const [url] = await MainService.uploadFiles([picture])
      return url !== undefined && this.put(ChatType.picture, url)
    })
  }

  end(): void {
    this.storeNow()
    this.hasEnded = true
    this.stopStoringWhenHidden()
    this.backlog.end()
    this.stopSharing()
    this.outbox.close()
    this.socket.close()
  }

  /** Shows a message, and returns it as it is in the list. */
  append(message: ConsultMessage): ConsultMessage {
    this.messageList.push({ ...message, missedSince: this.backlog.knownUntil ?? message.time })
    const shown = this.last ?? message
    this.arrange()
    this.store()
    return shown
  }

  /** Sends a failed message again, as if it were written now. */
  resend(message: ConsultMessage): void {
    message.time = this.now
    message.recordTime = undefined
    this.outbox.forget(message.mark)
    if (!this.socket.isConnected) this.socket.renew()
    void this.deliver(message)
    this.arrange()
    this.store()
  }

  /** The visit's one time label goes to the first message that is offered for it and has none yet. */
  labelTime(message = this.last): void {
    if (!this.needsTimeLabel || !message || message.recordTime || !Number.isFinite(message.time)) return
    this.needsTimeLabel = false
    message.recordTime = DateUtl.format(new Date(message.time), 'yyyy-MM-dd HH:mm:ss')
    this.store()
  }

  /** Late answers of an ended chat must not overwrite the next visit's, nor reach the next account. */
  store(): void {
    if (!this.isOpen) return
    const isPlanned = unstored.has(this)
    unstored.add(this)
    if (!isInForeground()) this.storeNow()
    else if (!isPlanned) setTimeout(this.storeNow, STORED_WITHIN_MS)
  }

  /** Writes the changes that still wait for it, if there are any. */
  storeNow(): void {
    if (unstored.delete(this) && this.isOpen) this.writeStored()
  }

  /** Other tabs of the browser store the same chat under that key: each takes over what the others have sent. */
  protected shareWithTabs(key: string): void {
    this.stopSharing = preferences.onOtherTab(key, () => {
      if (this.state === 'success' && this.isOpen) this.takeOver(this.readStored())
    })
  }

  protected takeOver(stored: ConsultMessage[]): void {
    const known = new Set(toRaw(this.messageList).map(({ mark }) => mark))
    const sent = stored.filter((message) => !isUnconfirmed(message) && !known.has(message.mark))
    if (sent.length === 0) return
    this.messageList.push(...sent)
    this.arrange()
    this.store()
  }

  protected on<Event extends keyof ServerEvents>(event: Event, hear: (told: Envelope<ServerEvents[Event]>) => void) {
    this.socket.on(event, (told) => this.onceLoaded(() => hear(told)))
  }

  protected onConnectionEvent(event: ConnectionEvent, hear: () => void): void {
    this.socket.onConnectionEvent(event, () => this.onceLoaded(hear))
  }

  /** Shows a message of the user's, and sends it. */
  protected write(outgoing: Outgoing, more?: Partial<ConsultMessage>): void {
    const sender = { from_type: Party.user, from_id: this.userId }
    const message = { time: this.now, status: Delivery.sending, ...sender, ...outgoing, ...more }
    void this.deliver(this.append(message))
  }

  /** Sends a message of the list. This can be repeated: the back end takes each mark only once. */
  async deliver(message: ConsultMessage): Promise<void> {
    message.status = Delivery.sending
    this.outbox.send(message)
  }

  /** Asks for messages from before the first one here, until the back end has none. */
  readOlder(): Promise<void> {
    return this.backlog.readOlder()
  }

  /** Mostly all stand in order already, and a long history takes long to sort. */
  private arrange(): void {
    const places = toRaw(this.messageList).map(placeOf)
    if (places.every((place, index) => index === 0 || place >= (places[index - 1] ?? 0))) return
    this.messageList.sort((one, other) => {
      const [place, otherPlace] = [placeOf(one), placeOf(other)]
      return place === otherPlace ? 0 : place - otherPlace
    })
  }

  /** On each connect. */
  private sendAgain(): void {
    const since = AppTime.milliServerNow - RESENT_WITHIN_MS
    const isDue = (one: ConsultMessage) => isUnconfirmed(one) && one.time > since && !this.refused.has(one.mark)
    for (const message of this.messageList.filter(isDue)) void this.deliver(message)
    this.arrange()
  }

  fail(mark: string): void {
    const message = this.find(mark)
    if (message?.status !== Delivery.sending) return
    message.status = Delivery.failed
    if (this.isOwn(message)) this.failures++
    this.arrange()
    this.store()
  }

  private refuse({ data, message = '' }: Envelope<ServerEvents['validationError']>): void {
    const refused = data?.mark && this.sending.find(({ mark }) => mark === data.mark)
    if (!refused) return
    this.refused.add(refused.mark)
    this.outbox.settle(refused.mark)
    this.fail(refused.mark)
    ToastUtil.showToast(message)
    // What the page knows of the other may be old, such as whether they take letters.
    reloadVisible()
  }

  /** Takes over what was missed. */
  merge(messages: ConsultMessage[]): void {
    const isContinued = this.messageList.length > 1
    const [first] = this.add(messages)
    if (!first) return
    this.hasPulled = true
    if (isContinued) this.labelTime(this.find(first.mark))
  }

  /** Takes over what the back end has kept, and returns what wasn't here. */
  add(messages: ConsultMessage[]): ConsultMessage[] {
    if (messages.length === 0) return []
    const unread = messages.filter((message) => !this.isOwn(message) && message.status !== Delivery.read)
    this.socket.emit('read', { marks: unread.map(markOf) })
    const missed = messages.filter((message) => {
      const known = this.find(message.mark)
      if (known) known.time = message.time
      return !known
    })
    this.messageList.push(...missed)
    this.arrange()
    this.store()
    return missed
  }

  private async restore(): Promise<void> {
    // What an earlier visit didn't get sent has failed.
    this.messageList = this.readStored().map((message) => {
      return isUnconfirmed(message) ? { ...message, status: Delivery.failed } : message
    })
    this.arrange()
    this.backlog.begin()
    if (this.messageList.length === 0) return
    const answer = await MainService.getBatchMessageStatus({
      marks: this.messageList.slice(-STATUS_CHECKS).map(markOf),
    })
    if (answer.code === SUCCESS) this.raise(listIn(answer.data?.list))
  }

  /** The chat doesn't end before the work is done, though its page has closed. */
  protected async stayFor<Result>(work: () => Promise<Result>): Promise<Result> {
    this.underWay++
    try {
      return await work()
    } finally {
      this.underWay--
    }
  }

  private follow(work: () => Promise<boolean>): Promise<boolean> {
    return this.stayFor(async () => {
      const isOnItsWay = await work()
      if (!isOnItsWay) this.failures++
      return isOnItsWay
    })
  }

  private onceLoaded(hear: () => void): void {
    if (this.state !== 'success') this.earlyEvents.push(hear)
    else if (this.isOpen) hear()
  }

  private find(mark: string): ConsultMessage | undefined {
    return this.messageList[toRaw(this.messageList).findLastIndex((message) => message.mark === mark)]
  }

  private receive(message: ConsultMessage): void {
    if (!this.isFromPeer(message)) return
    this.socket.emit('service', markOf(message))
    this.socket.emit('read', { marks: [markOf(message)] })
    if (this.find(message.mark)) return
    this.append(message)
    expireAll()
  }

  private confirm({ mark, time }: MessageMark): void {
    const message = this.find(mark)
    if (message && Number.isFinite(time)) message.time = time
    this.hearOfOwn([{ mark, status: Delivery.sent }])
    if (!message) return
    // The list of conversations ends each row with its last message.
    expireAll()
    this.arrange()
    this.onConfirmed()
    this.store()
  }

  /** How far messages of the user's have come. One that isn't here was written on another phone, perhaps in this chat. */
  private hearOfOwn(statuses: MessageStatus[]): void {
    this.raise(statuses)
    if (statuses.every(({ mark }) => this.find(mark))) return
    this.backlog.suspect()
    void this.backlog.catchUp()
  }

  /** Events can overtake each other: a status never falls. `sending` tells nothing, though a message may be kept as that. */
  private raise(statuses: MessageStatus[]): void {
    let hasChanged = false
    for (const { mark, status } of statuses) {
      const message = this.find(mark)
      if (!message || !(status > Math.max(message.status, Delivery.sending))) continue
      message.status = status
      hasChanged = true
      this.outbox.settle(mark)
    }
    if (!hasChanged) return
    this.arrange()
    this.store()
  }
}
