import { Loader } from '@/app/state/Loader'
import { ContentActions } from '@/component/content/ContentActions'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import CommentSheet from '@/page/note/CommentSheet.vue'
import type { LinkedPackage, StrategyPost } from '@/service/api/social/note'
import { appLog, LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import type { FeedKind } from './feedKinds'

interface Listeners {
  /** The list should show them from now on. */
  onRead(details: StrategyPost): void
  onDeleted(): void
}

/** The note of one page of a feed. It is the list's entry, which takes on the details whenever they are read. */
export class FeedNote extends Reactive {
  readonly actions: ContentActions<StrategyPost>
  private readonly record = new Loader(() => MainService.strategyInfo({ id: this.note.id }))

  constructor(
    private readonly entry: () => StrategyPost,
    private readonly kind: FeedKind,
    private readonly listeners: Listeners,
  ) {
    super()
    this.actions = new ContentActions(kind.content, {
      content: entry,
      loader: this.record,
      reload: this.read,
      onDeleted: listeners.onDeleted,
    })
  }

  get note(): StrategyPost {
    return this.entry()
  }

  get packages(): LinkedPackage[] {
    return this.note.package_list ?? []
  }

  async read(): Promise<void> {
    if (this.kind.logsViews) void appLog(LogAction.noteViewed, this.note.id)
    const answer = await this.record.refresh()
    if (answer?.code === SUCCESS && answer.data && !Array.isArray(answer.data)) this.listeners.onRead(answer.data)
  }

  keepPackage(tour: LinkedPackage, isFavourite: boolean): void {
    for (const own of this.packages) if (own.id === tour.id) own.is_favorite = isFavourite
  }

  async showComments(): Promise<void> {
    if (await navigator.sheet(CommentSheet, { kind: 'note', id: this.note.id })) await this.read()
  }
}
