import { watch } from 'vue'
import { Pager } from '@/app/state/Pager'
import { changesEnded } from '@/service/connection/changes'
import * as MainService from '@/service/MainService'
import { until } from '@/util/async/wait'
import { LIKED } from '../VideoPageController'
import { TabFeedController } from './TabFeedController'

const likedVideos = () => new Pager((page) => MainService.strategyStarList({ page }), { renews: false })

/** The videos that the user has liked. */
export class StarVideoInfoController extends TabFeedController {
  videos = likedVideos()
  protected readonly tab = LIKED

  override onInit() {
    super.onInit()
    watch(() => this.currentIndex, this.askBeyondEnd)
    watch(() => this.canBeSeen, this.renew, { immediate: true })
  }

  /** A list of its own: an answer that is still on its way belongs to the user before. */
  protected forgetViewer() {
    this.videos = likedVideos()
    this.currentIndex = 0
  }

  /** Something may have been liked or taken back since, or a moment ago: the feed then begins anew. */
  private async renew() {
    const { videos } = this
    await changesEnded()
    await until(() => !videos.isLoading)
    if (this.canBeSeen && videos === this.videos && !videos.hasFailed && videos.isOld) this.forgetViewer()
  }

  /** The list grows with every like, so there may be more after a former end. */
  private askBeyondEnd() {
    if (!this.isAtLast) return
    this.videos.isEnd = false
    void this.videos.more()
  }
}
