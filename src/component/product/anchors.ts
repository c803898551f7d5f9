import { type Ref, ref, watch } from 'vue'
import { placeIn } from '@/ui/placeIn'

/** The section that is in view: the last one that begins above the scroll position, or else the first. */
export function sectionAt(offsets: readonly number[], scrolled: number): number {
  return Math.max(
    offsets.findLastIndex((offset) => offset < scrolled),
    0,
  )
}

/** How far the area must scroll to bring a part of it right under the bars that its `scroll-padding-top` keeps free. */
function offsetOf(part: Element, area: HTMLElement): number {
  const bars = Number.parseFloat(getComputedStyle(area).scrollPaddingTop) || 0
  return placeIn(area, part).top + area.scrollTop - bars
}

/** Ties tabs to the parts of a page that are marked `data-anchor`, in their order. */
export function useAnchors(area: Readonly<Ref<HTMLElement | null | undefined>>) {
  const current = ref(0)
  let offsets: number[] = []
  /**
   * Where the scrolling after a tap on a tab ends. While that comes nearer, the tapped tab stays lit, whatever part is in
   * view: on a short page the end can lie above the beginning of its part.
   */
  let goal: { readonly top: number; distance: number } | undefined

  const anchors = () => [...(area.value?.querySelectorAll('[data-anchor]') ?? [])]

  watch(
    area,
    (element, _, onCleanup) => {
      if (!element?.firstElementChild) return
      const follow = () => {
        const distance = goal && Math.abs(element.scrollTop - goal.top)
        if (goal && distance !== undefined && distance <= goal.distance) {
          goal.distance = distance
          return
        }
        goal = undefined
        current.value = sectionAt(offsets, element.scrollTop)
      }
      // Scrolling only compares numbers: the parts are measured when the content's height changes.
      const heights = new ResizeObserver(() => {
        if (!element.offsetHeight) return
        offsets = anchors().map((anchor) => offsetOf(anchor, element))
        follow()
      })
      heights.observe(element.firstElementChild)
      element.addEventListener('scroll', follow, { passive: true })
      onCleanup(() => {
        heights.disconnect()
        element.removeEventListener('scroll', follow)
      })
    },
    { immediate: true },
  )

  function goToSection(index: number, past: number) {
    const [element, anchor] = [area.value, anchors()[index]]
    if (!element || !anchor) return
    const top = Math.min(offsetOf(anchor, element) + past, element.scrollHeight - element.clientHeight)
    goal = { top, distance: Math.abs(element.scrollTop - top) }
    current.value = index
    element.scrollTo({ top, behavior: 'smooth' })
  }

  return { current, goToSection }
}
