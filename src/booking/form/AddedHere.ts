import type { Loader } from '@/app/state/Loader'

/** Who was added to a list from this very form, and so is meant to come along. */
export class AddedHere<Person extends { readonly id: number }> {
  private before: readonly unknown[] | 'unknown' | undefined

  constructor(
    private readonly all: Loader<Person[]>,
    /** What tells the rows of the list apart. */
    private readonly keyOf: (person: Person) => unknown = ({ id }) => id,
  ) {}

  /** `editor`: answers whether somebody was saved. */
  async during(editor: Promise<unknown>): Promise<void> {
    this.before = undefined
    // The list lay under the editor, and is read again only now.
    if (await editor) this.before = this.all.data?.map(this.keyOf) ?? 'unknown'
  }

  /** To be called when the list has been read again. */
  take(): Person[] {
    const { before } = this
    const all = this.all.data ?? []
    if (!before) return []
    // Where the list hadn't arrived before, the newest has the highest number.
    const newest = Math.max(...all.map(({ id }) => id))
    const added = all.filter((one) => (before === 'unknown' ? one.id === newest : !before.includes(this.keyOf(one))))
    if (added.length) this.before = undefined
    return added
  }
}
