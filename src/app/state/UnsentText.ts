import { reactive, shallowRef } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { personHere } from '@/service/connection/session'
import { readRecord } from '@/util/json'

/** The phone keeps them for all tabs, and forgets them with the user. */
const UNSENT = 'unsentTexts'

const changes = shallowRef(0)

/** All that the person here has typed and that hasn't arrived, by what it is about, and by a number once it was sent. */
function unsentTexts(): Record<string, string> {
  // When they are to be read again.
  void [changes.value, personHere()]
  return (readRecord(preferences.getText(UNSENT) ?? '') ?? {}) as Record<string, string>
}

function keep(changed: Record<string, string | undefined>): void {
  preferences.set(UNSENT, JSON.stringify({ ...unsentTexts(), ...changed }))
  changes.value++
}

/** Some forms send what was typed without the blanks around it. */
const isSame = (typed: string, sent: string) => typed.trim() === sent.trim()

/** What people have written about in this tab since the start. */
const typed = new Set<string>()

/** Those that were being sent when the app started, or have failed since. They are back in front of the next one. */
const returned = reactive(new Set(Object.keys(unsentTexts())))

/** Takes over what other tabs type and send. */
export function shareTexts(): void {
  preferences.onOtherTab(UNSENT, () => changes.value++)
}

export const hasUnsentText = (): boolean => Object.keys(unsentTexts()).length > 0

/** After a restart nobody else knows that it has arrived. The same words may be typed anew meanwhile, and stay. */
export function forgetText(sent: string): void {
  for (const [key, text] of Object.entries(unsentTexts()))
    if (isSame(text, sent) && !typed.has(key)) keep({ [key]: undefined })
}

/** Text that was typed but not sent. It is back in the field when the user writes about the same thing. */
export class UnsentText {
  readonly key: string

  /** @param about names what the text is about, or whom they write to, such as "note 6" */
  constructor(private readonly about: string) {
    this.key = `${personHere()} ${about}`
  }

  get text(): string {
    return this.parts.map(([, text]) => text).join(' ')
  }

  set text(text: string) {
    typed.add(this.about)
    const replaced = Object.fromEntries(this.parts.map(([key]) => [key, undefined]))
    keep({ ...replaced, [this.about]: text || undefined })
  }

  /** Frees its field while a text is being sent, and brings it back if it doesn't arrive. */
  async send(text: string, hasArrived: () => Promise<boolean>): Promise<boolean> {
    const key = `${this.about}#${Math.random()}`
    this.text = ''
    keep({ [key]: text })
    const arrived = await hasArrived()
    if (arrived) keep({ [key]: undefined })
    else returned.add(key)
    return arrived
  }

  /** It has arrived. Another text may have been begun since. */
  clear(sent: string): void {
    if (isSame(this.text, sent)) this.text = ''
  }

  /** What its field shows. */
  private get parts(): [key: string, text: string][] {
    const isBack = (key: string) => returned.has(key) && key.startsWith(`${this.about}#`)
    return Object.entries(unsentTexts()).filter(([key]) => key === this.about || isBack(key))
  }
}
