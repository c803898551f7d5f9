import { isAtEdge } from '@/navigation/swipe'

/** Shortest swipe that changes the tab. It must also be more than twice as wide as high. */
const DISTANCE = 60

/** Listeners for an area that is swiped to the next tab (1) or the one before (-1), except on rows that slide open. */
export function useSideSwipe(turn: (step: 1 | -1) => void) {
  let start: Touch | undefined
  return {
    touched({ touches: [touch], target, currentTarget: area }: TouchEvent) {
      if (!touch || !(target instanceof Element && area instanceof Element)) return
      // A swipe from the screen's left edge leads back to the page below instead.
      const isTaken = target.closest('.van-swipe-cell') || isAtEdge(area, touch)
      start = isTaken ? undefined : touch
    },
    released({ changedTouches: [touch] }: TouchEvent) {
      if (!start || !touch) return
      const [aside, down] = [touch.clientX - start.clientX, touch.clientY - start.clientY]
      if (Math.abs(aside) > Math.max(DISTANCE, 2 * Math.abs(down))) turn(aside < 0 ? 1 : -1)
    },
  }
}
