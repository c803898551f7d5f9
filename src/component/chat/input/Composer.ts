import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { UnsentText } from '@/app/state/UnsentText'
import { Reactive } from '@/navigation/Reactive'
import { LONGEST_MESSAGE } from '@/service/chat/chatMessage'
import { charactersOf } from '@/util/text'

export type Panel = 'emoji' | 'more'

/** Runs once at a time for all pages of a chat, because they share what is typed: a second page can't send it again. */
const submit = action(
  (composer: Composer) => composer.sendText(),
  (composer) => composer.unsent.id,
)

/** What the user is writing in a chat, and what they write it with: the keyboard or one of two panels. */
export class Composer extends Reactive {
  open: Panel | 'keyboard' | undefined
  readonly unsent: UnsentText

  /**
   * @param receiver names whom the user writes to, such as "letter 2"
   * @param send returns whether the text can go from the field
   * @param findBarrier returns why nothing may be sent now, or an empty text
   */
  constructor(
    receiver: string,
    private readonly send: (text: string) => Promise<boolean>,
    private readonly findBarrier = () => '',
  ) {
    super()
    this.unsent = new UnsentText(receiver)
  }

  get text(): string {
    return this.unsent.text
  }

  set text(text: string) {
    this.unsent.text = text
  }

  get barrier(): string {
    return this.findBarrier()
  }

  get isSending(): boolean {
    return submit.runningWith(this.unsent.id) !== undefined
  }

  get hasText(): boolean {
    return !this.barrier && this.text.trim() !== ''
  }

  submit(): Promise<void> {
    return submit(this)
  }

  async sendText(): Promise<void> {
    const { text } = this
    if (text.length > LONGEST_MESSAGE) return ToastUtil.showToast(`消息太长，请分成每条${LONGEST_MESSAGE}字以内发送`)
    // What was typed meanwhile stays.
    if ((await this.send(text)) && this.text.startsWith(text)) this.text = this.text.slice(text.length)
  }

  toggle(panel: Panel): void {
    if (panel === 'more' && this.hasText) return
    this.open = this.open === panel ? undefined : panel
  }

  close(): void {
    this.open = undefined
  }

  addEmoji(emoji: string): void {
    this.text += emoji
    this.refuses()
  }

  backspace(): void {
    if (!this.text) return
    this.text = charactersOf(this.text).slice(0, -1).join('')
    this.refuses()
  }

  /** Tells the user when nothing may be sent. */
  refuses(): boolean {
    if (this.barrier) ToastUtil.showToast(this.barrier)
    return this.barrier !== ''
  }
}
