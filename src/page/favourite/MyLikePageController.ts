import { Controller } from '@/navigation/controller'
import { families } from './families'

export class MyLikePageController extends Controller<'/me/myLike'> {
  readonly tabs = families.map(({ label }, value) => ({ label, value }))
  tabIndex = 0

  /** To the tab at the right, or with -1 at the left. */
  turn(step: number) {
    if (this.tabs[this.tabIndex + step]) this.tabIndex += step
  }
}
