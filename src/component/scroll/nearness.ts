type Moved = (isNear: boolean, height: number) => void

/** So many milliseconds an element that has left waits for another to come. */
const LINGERING = 400

/** Watches which elements are within a screen's height of what a scrolling element shows. */
export class Nearness {
  private observer: IntersectionObserver | null = null
  private readonly watched = new Map<Element, Moved>()
  /** Those that have left, with their heights. They are told when another comes: one new layout then does for both. */
  private readonly leaving = new Map<Element, number>()
  private lingering: ReturnType<typeof setTimeout> | undefined

  start(root: Element): void {
    this.observer = new IntersectionObserver((moves) => this.report(moves), { root, rootMargin: '100% 0px' })
    for (const element of this.watched.keys()) this.observer.observe(element)
  }

  stop(): void {
    this.observer?.disconnect()
    clearTimeout(this.lingering)
  }

  watch(element: Element, moved: Moved): () => void {
    this.watched.set(element, moved)
    this.observer?.observe(element)
    return () => {
      this.watched.delete(element)
      this.observer?.unobserve(element)
    }
  }

  private report(moves: IntersectionObserverEntry[]): void {
    // On a covered page or a hidden tab nothing is near: it keeps what it has until it is seen again.
    const seen = moves.filter(({ target }) => target.checkVisibility?.() !== false)
    for (const { target, isIntersecting, boundingClientRect } of seen) {
      this.leaving.delete(target)
      if (isIntersecting) this.watched.get(target)?.(true, boundingClientRect.height)
      else this.leaving.set(target, boundingClientRect.height)
    }
    if (seen.some(({ isIntersecting }) => isIntersecting)) this.letGo()
    else this.lingering ??= setTimeout(() => this.letGo(), LINGERING)
  }

  private letGo(): void {
    clearTimeout(this.lingering)
    this.lingering = undefined
    for (const [element, height] of this.leaving) this.watched.get(element)?.(false, height)
    this.leaving.clear()
  }
}
