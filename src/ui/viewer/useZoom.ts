import { computed, ref } from 'vue'
import type { Size } from './mediaKind'
import { type Point, Zoom } from './Zoom'

const distance = (from: Point, to: Point) => Math.hypot(to.x - from.x, to.y - from.y)
const middle = (one: Point, other = one): Point => ({ x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 })

/** Where a finger or the mouse is, measured from the middle of `frame`. */
export function placeOf({ clientX, clientY }: Touch | MouseEvent, frame: EventTarget | null): Point {
  const { left, top, width, height } = frame instanceof Element ? frame.getBoundingClientRect() : new DOMRect()
  return { x: clientX - left - width / 2, y: clientY - top - height / 2 }
}

function sizeIn(frame: Element): Size {
  const shown = frame.querySelector<HTMLImageElement | HTMLVideoElement>('img, video')
  if (shown instanceof HTMLVideoElement) return { width: shown.videoWidth, height: shown.videoHeight }
  return { width: shown?.naturalWidth ?? 0, height: shown?.naturalHeight ?? 0 }
}

/**
 * Two fingers enlarge the picture or video in the element that listens. While it is enlarged one finger moves it, not the
 * slides.
 */
export function useZoom() {
  const zoom = new Zoom()
  const isMoving = ref(false)
  let fingers: Point[] = []
  let travelled = 0

  const placesIn = ({ touches, currentTarget }: TouchEvent) =>
    Array.from(touches, (touch) => placeOf(touch, currentTarget))

  function touched(event: TouchEvent): void {
    const frame = event.currentTarget
    if (frame instanceof Element) zoom.measure(frame.getBoundingClientRect(), sizeIn(frame))
    fingers = placesIn(event)
    travelled = 0
  }

  /** Returns how far the first finger has gone so far. */
  function moved(event: TouchEvent): number {
    const [was, otherWas] = fingers
    fingers = placesIn(event)
    const [is, otherIs] = fingers
    if (!was || !is) return travelled
    travelled += distance(was, is)
    if (!otherIs && !zoom.isZoomed) return travelled
    event.stopPropagation()
    isMoving.value = true
    const [from, to] = [middle(was, otherWas), middle(is, otherIs)]
    if (otherWas && otherIs) zoom.scaleBy(distance(is, otherIs) / (distance(was, otherWas) || 1), from)
    zoom.moveBy(to.x - from.x, to.y - from.y)
    return travelled
  }

  function lifted(event: TouchEvent): void {
    fingers = placesIn(event)
    isMoving.value = false
  }

  const transform = computed(() => {
    const { scale, x, y } = zoom.view.value
    return `translate(${x}px, ${y}px) scale(${scale})`
  })
  return { zoom, transform, isMoving, touched, moved, lifted }
}
