import { watch } from 'vue'
import { eventBus } from '@/app/state/eventBus'
import { Controller } from '@/navigation/controller'
import { FavouriteList } from './FavouriteList'
import { families } from './families'

export class MyLikePageController extends Controller<'/me/myLike'> {
  readonly tabs = families.map(({ label }, value) => ({ label, value }))
  readonly lists = families.map((family) => new FavouriteList(family))
  tabIndex = 0

  override onInit() {
    eventBus.on('FavouriteChange', () => {
      // A list knows what it took out itself.
      if (this.lists.some((list) => list.remove.isRunning)) return
      for (const list of this.lists) list.isOutOfDate = true
    })
    watch(
      () => this.due,
      (list) => list?.update(),
      { immediate: true },
    )
  }

  /** To the tab at the right, or with -1 at the left. */
  turn(step: number) {
    if (this.lists[this.tabIndex + step]) this.tabIndex += step
  }

  private get due(): FavouriteList | undefined {
    const shown = this.lists[this.tabIndex]
    return shown?.isOutOfDate && !this.entry.isCovered ? shown : undefined
  }
}
