import { onMounted, type Ref, type WatchSource, watch } from 'vue'

/** The chosen tab moves to the middle of its strip, so that its neighbours can be seen and tapped. */
export function useCentredTab(strip: Readonly<Ref<HTMLElement | null>>, changes: WatchSource[]): void {
  function centre(behavior: ScrollBehavior) {
    const tab = strip.value?.querySelector<HTMLElement>('[aria-selected="true"]')
    if (!strip.value || !tab) return
    // Where all tabs fit there is nothing to scroll, and in Chrome 112 the attempt would stop a page on its way to another part.
    if (strip.value.scrollWidth <= strip.value.clientWidth) return
    strip.value.scrollTo({ left: tab.offsetLeft - (strip.value.clientWidth - tab.offsetWidth) / 2, behavior })
  }

  onMounted(() => centre('instant'))
  watch(changes, () => centre('smooth'), { flush: 'post' })
}
