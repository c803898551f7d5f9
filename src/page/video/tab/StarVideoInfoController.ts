import { watch } from 'vue'
import { Pager } from '@/app/state/Pager'
import * as MainService from '@/service/MainService'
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
    // Something may have been liked or taken back since: the feed then begins anew.
    watch(
      () => this.canBeSeen,
      (isSeen) => isSeen && this.videos.items.length > 0 && this.videos.isOld && this.forgetViewer(),
    )
  }

  /** A list of its own: an answer that is still on its way belongs to the user before. */
  protected forgetViewer() {
    this.videos = likedVideos()
    this.currentIndex = 0
  }

  /** The list grows with every like, so there may be more after a former end. */
  private askBeyondEnd() {
    if (!this.isAtLast) return
    this.videos.isEnd = false
    void this.videos.more()
  }
}
