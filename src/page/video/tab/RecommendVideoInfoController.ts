import { watch } from 'vue'
import { Pager } from '@/app/state/Pager'
import { preferences } from '@/platform/storage/preferences'
import { VideoWatching, viewVideoTime } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { RECOMMENDED } from '../VideoPageController'
import { TabFeedController } from './TabFeedController'

const HEARTBEAT_MS = 60_000

/** Tells the back end that videos are being watched; returns the function that ends it. */
function reportViewing(): () => void {
  void viewVideoTime(VideoWatching.started)
  const heartbeat = setInterval(() => viewVideoTime(VideoWatching.goingOn), HEARTBEAT_MS)
  return () => {
    clearInterval(heartbeat)
    void viewVideoTime(VideoWatching.stopped)
  }
}

/** The operator's selection. It never ends: after the last video, earlier ones come again. */
export class RecommendVideoInfoController extends TabFeedController {
  readonly videos = new Pager((page) => MainService.strategyVideoList({ page }), { renews: false })
  /** The hint to swipe was seen. */
  videoScrollGuide = preferences.getFlag('videoScrollGuide')
  protected readonly tab = RECOMMENDED

  override onInit() {
    super.onInit()
    watch(() => this.currentIndex, this.dismissGuide, { once: true })
    watch([() => this.currentIndex, () => this.videos.isEnd], this.repeatAtEnd)
    watch(
      () => this.canBeSeen,
      (isSeen, _, onCleanup) => isSeen && onCleanup(reportViewing()),
      { immediate: true },
    )
  }

  dismissGuide() {
    if (this.videoScrollGuide) return
    this.videoScrollGuide = true
    preferences.set('videoScrollGuide', true)
  }

  /** Each video loads the new viewer's state when it is shown. */
  protected forgetViewer() {
    for (const { package_list = [] } of this.videos.items) for (const tour of package_list) tour.is_favorite = false
    this.videos.change(() => true, { is_star: false, is_favorite: false })
  }

  private repeatAtEnd() {
    const { items, isEnd } = this.videos
    if (!isEnd || !this.isAtLast) return
    const others = items.filter(({ id }) => id !== items.at(-1)?.id)
    const again = others[Math.floor(Math.random() * others.length)]
    if (again) items.push(again)
  }
}
