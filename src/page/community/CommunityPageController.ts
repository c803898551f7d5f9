import { Controller } from '@/navigation/controller'

export const [DESTINATIONS, GUIDES, NOTES] = [0, 1, 2]

/** Offset at which the app bar is white. */
const WHITE_AT = 150

export class CommunityPageController extends Controller {
  readonly titles = ['目的地', '指南', '攻略']
  currentTab = DESTINATIONS
  /** How far the shown tab's list is scrolled; the lists say so. */
  scrollOffset = 0

  get barOpacity() {
    return Math.min(Math.max(this.scrollOffset / WHITE_AT, 0), 1)
  }

  choose(tab: number) {
    if (tab === this.currentTab) return
    this.currentTab = tab
    // Until the list that shows now tells its own.
    this.scrollOffset = 0
  }
}
