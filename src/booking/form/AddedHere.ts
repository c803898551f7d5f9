import type { Loader } from '@/app/state/Loader'

/** Who was added to a list from this very form, and so is meant to come along. */
export class AddedHere<Person extends { readonly id: number }> {
  private before: readonly number[] | undefined

  constructor(private readonly all: Loader<Person[]>) {}

  /** `editor`: answers whether somebody was saved. */
  async during(editor: Promise<unknown>): Promise<void> {
    this.before = this.all.data?.map(({ id }) => id)
    if (!(await editor)) this.before = undefined
  }

  /** To be called when the list has been read again. */
  take(): Person[] {
    const { before } = this
    const added = (before && this.all.data?.filter(({ id }) => !before.includes(id))) ?? []
    if (added.length) this.before = undefined
    return added
  }
}
