import { requireLogin } from '@/app/requireLogin'
import { Controller } from '@/navigation/controller'

/** A list of videos that fill the screen. It plays only while its tab and this page show. */
export interface TabFeed {
  videoPause(): void
  videoRestore(): void
}

const LIKED = 1

export class VideoPageController extends Controller {
  readonly tabs = ['视频推荐', '我点赞的']
  currentTab = 0
  /** By their tab; a feed enters itself when it opens. */
  readonly feeds: TabFeed[] = []

  choose(tab: number) {
    if (tab === this.currentTab) return
    if (tab === LIKED && !requireLogin()) return
    // A feed hears only what is said while its tab is the current one.
    this.feeds[this.currentTab]?.videoPause()
    this.currentTab = tab
    this.feeds[tab]?.videoRestore()
  }

  videoPause() {
    for (const feed of this.feeds) feed?.videoPause()
  }

  videoRestore() {
    for (const feed of this.feeds) feed?.videoRestore()
  }
}
