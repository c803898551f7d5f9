type Moved = (isNear: boolean, height: number) => void

/** Watches which elements are within a screen's height of what a scrolling element shows. */
export class Nearness {
  private observer: IntersectionObserver | null = null
  private readonly watched = new Map<Element, Moved>()

  start(root: Element): void {
    this.observer = new IntersectionObserver((moves) => this.report(moves), { root, rootMargin: '100% 0px' })
    for (const element of this.watched.keys()) this.observer.observe(element)
  }

  stop(): void {
    this.observer?.disconnect()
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
    for (const { target, isIntersecting, boundingClientRect } of moves) {
      // On a covered page or a hidden tab nothing is near: it keeps what it has until it is seen again.
      if (target.checkVisibility?.() !== false) this.watched.get(target)?.(isIntersecting, boundingClientRect.height)
    }
  }
}
