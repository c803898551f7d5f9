import { onScopeDispose } from 'vue'

const LONG_PRESS_MS = 500
/** A finger that moves farther is scrolling. */
const MAX_MOVE_PX = 10

/** Listeners for things that can be held as well as tapped: `<button v-bind="pressOn(item)">`. A hold is no tap. */
export function useLongPress<Item>(tap: (item: Item) => void, hold: (item: Item) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let start = { x: 0, y: 0 }
  let wasHeld = false
  const stop = () => clearTimeout(timer)
  onScopeDispose(stop)

  return (item: Item) => ({
    onPointerdown({ clientX: x, clientY: y }: PointerEvent) {
      stop()
      start = { x, y }
      wasHeld = false
      timer = setTimeout(() => {
        wasHeld = true
        hold(item)
      }, LONG_PRESS_MS)
    },
    onPointermove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - start.x, clientY - start.y) > MAX_MOVE_PX) stop()
    },
    onPointerup: stop,
    onPointercancel: stop,
    onContextmenu: (event: Event) => event.preventDefault(),
    // The browser would take the end of the press for a tap beside the dialog that it has opened.
    onTouchend(event: TouchEvent) {
      if (wasHeld && event.cancelable) event.preventDefault()
    },
    onClick({ detail: clicks }: MouseEvent) {
      const isKey = clicks === 0
      if (isKey || !wasHeld) tap(item)
    },
  })
}
