import { shallowRef } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { onLogout, removeAtLogout } from '@/service/connection/session'
import { parseJson } from '@/util/json'

export interface RecentOptions {
  /** How many entries are kept, ten unless told otherwise. A further one replaces the oldest. */
  readonly limit?: number
  /** An entry that is there already is replaced where it stands, instead of becoming the newest. */
  readonly knownStays?: boolean
  /** Whether the newest entry comes last, in `items` and in the phone's storage. Otherwise it comes first. */
  readonly oldestFirst?: boolean
}

interface Format<Item> {
  write(item: Item): string
  /** Returns undefined for a text that this list can't have written. */
  read(text: string): Item | undefined
  identityOf(item: Item): unknown
}

/** Goes up at each change, so that screens read `items` again. The lists hold no data, so two with the same key always agree. */
const changes = shallowRef(0)
onLogout(() => changes.value++)

/** What the user searched or chose lately, remembered on the phone until they log out. Screens follow its `items`. */
export class RecentList<Item> {
  static ofWords(key: string, options: RecentOptions = {}): RecentList<string> {
    const read = (text: string) => (text.trim() ? text : undefined)
    return new RecentList(key, { write: String, read, identityOf: String }, options)
  }

  /** Records with the same `identityOf` are one entry. Those for which it is undefined aren't kept. */
  static ofRecords<Item extends object>(
    key: string,
    identityOf: (item: Item) => string | number | undefined,
    options: RecentOptions = {},
  ): RecentList<Item> {
    const read = (text: string) => {
      const item: Item = Object(parseJson(text))
      return identityOf(item) === undefined ? undefined : item
    }
    return new RecentList(key, { write: (item) => JSON.stringify(item), read, identityOf }, options)
  }

  private constructor(
    private readonly key: string,
    private readonly format: Format<Item>,
    private readonly options: RecentOptions,
  ) {}

  get items(): Item[] {
    void changes.value
    return preferences.getList(this.key).flatMap((text) => this.format.read(text) ?? [])
  }

  /** Ignores what `read` wouldn't accept later, such as a word of blanks alone. */
  add(item: Item): void {
    if (this.format.read(this.format.write(item)) === undefined) return
    const { limit = 10, knownStays, oldestFirst } = this.options
    const others = this.without(item)
    const place = knownStays ? this.items.findIndex((other) => this.isSame(other, item)) : -1
    if (place >= 0) this.store(this.items.with(place, item))
    else this.store(oldestFirst ? [...others, item].slice(-limit) : [item, ...others].slice(0, limit))
  }

  remove(item: Item): void {
    this.store(this.without(item))
  }

  clear(): void {
    this.store([])
  }

  private without(item: Item): Item[] {
    return this.items.filter((other) => !this.isSame(other, item))
  }

  private isSame(one: Item, other: Item): boolean {
    return this.format.identityOf(one) === this.format.identityOf(other)
  }

  private store(items: Item[]): void {
    preferences.set(this.key, items.map(this.format.write))
    removeAtLogout(this.key)
    changes.value++
  }
}
