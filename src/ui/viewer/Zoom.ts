import { shallowRef } from 'vue'
import type { Size } from './mediaKind'

/** Measured from the middle of the frame. */
export interface Point {
  readonly x: number
  readonly y: number
}

interface View extends Point {
  readonly scale: number
}

const UNZOOMED: View = { scale: 1, x: 0, y: 0 }
const DOUBLE_TAP_SCALE = 2.5

const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** How far a picture is enlarged and moved in its frame. At first all of it shows; it never leaves a gap that it could fill. */
export class Zoom {
  readonly view = shallowRef(UNZOOMED)
  private frame: Size = { width: 1, height: 1 }
  private fitted: Size = this.frame

  get isZoomed(): boolean {
    return this.view.value.scale > 1
  }

  measure(frame: Size, picture: Size): void {
    const fit = Math.min(frame.width / picture.width, frame.height / picture.height)
    this.frame = frame
    this.fitted = Number.isFinite(fit) && fit > 0 ? { width: picture.width * fit, height: picture.height * fit } : frame
  }

  /** Enlarges the picture around the point `at`, which stays where it is. */
  scaleBy(factor: number, at: Point): void {
    const { scale, x, y } = this.view.value
    const next = clamp(scale * factor, 1, 2 * this.closer)
    this.show({ scale: next, x: at.x - ((at.x - x) * next) / scale, y: at.y - ((at.y - y) * next) / scale })
  }

  moveBy(right: number, down: number): void {
    const { scale, x, y } = this.view.value
    this.show({ scale, x: x + right, y: y + down })
  }

  toggle(at: Point): void {
    if (this.isZoomed) this.reset()
    else this.scaleBy(this.closer, at)
  }

  reset(): void {
    this.view.value = UNZOOMED
  }

  /** How much a double tap enlarges. A long picture is narrow at first, and needs more to fill the width. */
  private get closer(): number {
    return Math.max(DOUBLE_TAP_SCALE, this.frame.width / this.fitted.width)
  }

  private show({ scale, x, y }: View): void {
    const within = (place: number, side: keyof Size) => {
      const play = Math.max(0, (this.fitted[side] * scale - this.frame[side]) / 2)
      return play === 0 ? 0 : clamp(place, -play, play)
    }
    this.view.value = { scale, x: within(x, 'width'), y: within(y, 'height') }
  }
}
