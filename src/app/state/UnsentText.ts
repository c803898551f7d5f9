import { reactive, shallowRef } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { currentUser } from '@/service/connection/session'
import { readRecord } from '@/util/json'

/** The phone stores the texts for all tabs, and `session.ts` deletes them when their user logs out. */
const UNSENT = 'unsentTexts'

const textVersion = shallowRef(0)

/**
 * All that the user has typed and that hasn't arrived. What stands in a field has a key such as "note 6". What was sent from
 * there has a number of its own behind that, such as "note 6#0.25", until it has arrived.
 */
function unsentTexts(): Record<string, string> {
  // The phone's storage isn't reactive. These two tell Vue when to read it again.
  void [textVersion.value, currentUser()]
  return (readRecord(preferences.getText(UNSENT) ?? '') ?? {}) as Record<string, string>
}

/** Stores some texts, and deletes those that are undefined. */
function store(changed: Record<string, string | undefined>): void {
  preferences.set(UNSENT, JSON.stringify({ ...unsentTexts(), ...changed }))
  textVersion.value++
}

/** Some forms send what was typed without the blanks around it. */
const isSame = (typed: string, sent: string) => typed.trim() === sent.trim()

/**
 * The keys of sent texts that stand in their field again, in front of what is typed there now, because their request has failed
 * or the app was closed or reloaded before the answer. So at its start all stored keys are in here; those of fields do no harm.
 */
const returned = reactive(new Set(Object.keys(unsentTexts())))

/** Shows in this tab what other tabs type and send. */
export function shareUnsentTexts(): void {
  preferences.onOtherTab(UNSENT, () => textVersion.value++)
}

export const hasUnsentText = (): boolean => Object.keys(unsentTexts()).length > 0

/** Text that was typed but not sent. It is back in the field when the user writes about the same thing. */
export class UnsentText {
  /** The same for all fields that show this text. By this id, `action` keeps it from being sent from two of them at once. */
  readonly id: string

  /** @param about names what the text is about, or whom the user writes to, such as "note 6" */
  constructor(private readonly about: string) {
    this.id = `${currentUser()} ${about}`
  }

  /** The stored texts that the field shows, one after the other. */
  private get parts(): [key: string, text: string][] {
    const isBack = (key: string) => returned.has(key) && key.startsWith(`${this.about}#`)
    return Object.entries(unsentTexts()).filter(([key]) => key === this.about || isBack(key))
  }

  get text(): string {
    return this.parts.map(([, text]) => text).join(' ')
  }

  set text(text: string) {
    const replaced = Object.fromEntries(this.parts.map(([key]) => [key, undefined]))
    store({ ...replaced, [this.about]: text || undefined })
  }

  /** Empties the field for the next text while `request` sends this one. If it doesn't arrive, it is back in the field. */
  async send(text: string, request: () => Promise<boolean>): Promise<boolean> {
    const key = `${this.about}#${Math.random()}`
    this.text = ''
    store({ [key]: text })
    const hasArrived = await request()
    if (hasArrived) store({ [key]: undefined })
    else returned.add(key)
    return hasArrived
  }

  /** For forms that keep the text in the field until it has arrived. If another one stands there by then, it stays. */
  clear(sent: string): void {
    if (isSame(this.text, sent)) this.text = ''
  }
}
