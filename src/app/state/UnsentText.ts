import { computed, reactive, shallowRef } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { personHere } from '@/service/connection/session'
import { readRecord } from '@/util/json'

/** The phone keeps them for all tabs, and forgets them with the user. */
const UNSENT = 'unsentTexts'

const changes = shallowRef(0)

/** All that the person here has typed and that hasn't arrived, by what it is about. */
const texts = computed(() => {
  // When they are to be read again.
  void [changes.value, personHere()]
  return (readRecord(preferences.getText(UNSENT) ?? '') ?? {}) as Record<string, string>
})

/** What people have written about in this tab since the start. */
const typed = new Set<string>()

/** Those that are being sent. They stand in front of the next one, whose field doesn't show them. */
const leaving = reactive(new Map<string, string>())

/** What follows the text, or all where it doesn't stand in front. */
const after = (text: string | undefined, all: string) =>
  text && `${all} `.startsWith(`${text} `) ? all.slice(text.length + 1) : all

/** Takes over what other tabs type and send. */
export function shareTexts(): void {
  preferences.onOtherTab(UNSENT, () => changes.value++)
}

export const hasUnsentText = (): boolean => Object.keys(texts.value).length > 0

/** After a restart nobody else knows that it has arrived. The same words may be typed anew meanwhile, and stay. */
export function forgetText(sent: string): void {
  for (const about in texts.value) if (!typed.has(about)) new UnsentText(about).clear(sent)
}

/** Text that was typed but not sent. It is back in the field when the user writes about the same thing. */
export class UnsentText {
  readonly key: string

  /** @param about names what the text is about, or whom they write to, such as "note 6" */
  constructor(private readonly about: string) {
    this.key = `${personHere()} ${about}`
  }

  get text(): string {
    return after(leaving.get(this.key), this.all)
  }

  set text(text: string) {
    typed.add(this.about)
    const sent = this.text === this.all ? '' : leaving.get(this.key)
    this.keep([sent, text].filter(Boolean).join(' '))
  }

  /** Frees its field while a text is being sent, and shows it again if it doesn't arrive. */
  async send(text: string, hasArrived: () => Promise<boolean>): Promise<boolean> {
    leaving.set(this.key, text)
    const arrived = await hasArrived()
    leaving.delete(this.key)
    if (arrived) this.clear(text)
    return arrived
  }

  /** It has arrived. Another text may have been begun since. */
  clear(sent: string): void {
    this.keep(after(sent, this.all))
  }

  private get all(): string {
    return texts.value[this.about] ?? ''
  }

  private keep(text: string): void {
    preferences.set(UNSENT, JSON.stringify({ ...texts.value, [this.about]: text || undefined }))
    changes.value++
  }
}
