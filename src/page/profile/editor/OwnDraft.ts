import { type Draft, type DraftKey, Drafts, type DraftValues, discardFiles, filesOf, keepCopy } from '@/app/file/Drafts'
import { AppTime } from '@/app/time/AppTime'
import { endWithOwner } from '@/navigation/Reactive'
import { keptFiles } from '@/platform/storage/files'
import type { PostTag } from '@/service/api/profile'
import type { PostFile, PostForm } from './PostForm'

/** `partly`: the draft is there, without a file that couldn't be copied. */
export type Saved = 'whole' | 'partly' | 'not'

/** The draft of one editor on the phone: however often it is saved, it stays the same one. */
export class OwnDraft {
  /** Another one with every save. A post takes it along, and its draft goes with it only if it is still that one. */
  version = AppTime.milliClientNow

  /** As it was when the editor opened. */
  private found: Draft | undefined
  private key: DraftKey | undefined
  private isTouched = false
  /** The post has arrived, or is deleted: nothing of it is saved any more. */
  private hasEnded = false
  /** The names of the copies, by the addresses of their files. */
  private readonly copies = new Map<string, Promise<string>>()
  private saves = 0
  private saving: Promise<unknown> | undefined
  private lastTurn: Promise<unknown> = Promise.resolve()

  constructor() {
    endWithOwner(async () => {
      await this.saving
      const copies = await Promise.all(this.copies.values())
      await this.inTurn(() => discardFiles([...copies, ...(this.found ? filesOf(this.found) : [])]))
    })
  }

  async open(id: number): Promise<Draft | undefined> {
    this.found = await Drafts.find(id)
    this.key = this.found
    this.version = this.found?.version ?? this.version
    return this.found
  }

  /** It was there when the editor opened. */
  async hasGone(): Promise<boolean> {
    return this.found !== undefined && !(await Drafts.find(this.found.id))
  }

  /** Unasked, it fetches nothing from the back end. `sent`: the post is on its way as it stands. */
  save(form: PostForm, tagOptions: readonly PostTag[], reason: 'asked' | 'unasked' | 'sent'): Promise<Saved> {
    // At once: a post that is sent while this is being written takes it along.
    if (reason !== 'sent') this.version = AppTime.milliClientNow
    const words = { ...wordsOf(form, tagOptions), version: this.version }
    const saving = this.write(words, form, ++this.saves, reason === 'asked').catch((): Saved => 'not')
    this.saving = saving
    return saving
  }

  /** Leaves the phone as the editor found it. */
  async giveUp(): Promise<void> {
    this.saves++
    this.version = this.found?.version ?? this.version
    await this.inTurn(async () => {
      if (!this.isTouched || !this.key) return
      if (this.found) await Drafts.save(this.found, this.found)
      else await Drafts.remove(this.key.id)
      this.isTouched = false
      this.key = this.found
    })
  }

  async remove(): Promise<void> {
    this.saves++
    await this.inTurn(async () => {
      if (this.key) await Drafts.remove(this.key.id)
      this.hasEnded = true
    })
  }

  /** The post has arrived. */
  async removeSent(): Promise<void> {
    this.hasEnded = true
    await this.inTurn(async () => this.key && Drafts.removeSent(this.version))
  }

  /**
   * The text goes first, and the files once all are copied: when the phone stops the app in between, the draft still has
   * those that it had. What isn't fetched is named as the back end does.
   */
  private async write(words: Partial<DraftValues>, form: PostForm, save: number, fetches: boolean): Promise<Saved> {
    const { cover, media, kind = 'image-txt' } = form
    const put = (values: Partial<DraftValues>) =>
      this.inTurn(async () => {
        if (save !== this.saves || this.hasEnded) return
        this.key = await Drafts.save(values, this.key)
        this.isTouched = true
      })
    await put(words)
    const nameOf = (file: PostFile) => (file.file || fetches ? this.copy(file) : file.file_path)
    const [thumbnails = '', ...files] = await Promise.all([cover ? nameOf(cover) : '', ...media.map(nameOf)])
    await put({ type: kind, thumbnails, media: JSON.stringify(files.filter(Boolean)) })
    return files.includes('') || (cover && !thumbnails) ? 'partly' : 'whole'
  }

  /** Returns what `keepCopy` does. */
  private readonly copy = (file: PostFile): Promise<string> => {
    const copying = this.copies.get(file.file_path) ?? copyOf(file)
    this.copies.set(file.file_path, copying)
    void copying.then((name) => name || this.copies.delete(file.file_path))
    return copying
  }

  /** The first save makes the draft that the next one changes. */
  private inTurn<Result>(task: () => Promise<Result>): Promise<Result> {
    const turn = this.lastTurn.then(task)
    this.lastTurn = turn.catch(() => {})
    return turn
  }
}

/** A draft that was sent from elsewhere has taken its files along. */
async function copyOf({ keptAs, file, file_path }: PostFile): Promise<string> {
  return keptAs && (await keptFiles.has(keptAs).catch(() => false)) ? keptAs : keepCopy(file ?? file_path)
}

function wordsOf({ title, content, tags, region, rejectedId }: PostForm, tagOptions: readonly PostTag[]) {
  const [first, second] = region
  return {
    title,
    content,
    area_id: first?.id ?? 0,
    area_val: first?.name ?? '',
    country_id: second?.id ?? 0,
    country_val: second?.name ?? '',
    tag_ids: JSON.stringify(tags),
    tags_value: JSON.stringify(tags.flatMap((tag) => tagOptions.find((option) => option.id === tag)?.title ?? [])),
    post_id: rejectedId,
  }
}
