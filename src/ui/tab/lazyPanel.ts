import { type Component, defineComponent, h, shallowRef } from 'vue'
import EmptyView from '../EmptyView.vue'

/** A page of `TabPanels` whose code arrives when it is first shown. Where it doesn't, the page offers to try again. */
export function lazyPanel(fetch: () => Promise<{ default: Component }>): Component {
  return defineComponent(() => {
    const page = shallowRef<Component | 'failed'>()
    async function load() {
      page.value = undefined
      page.value = await fetch().then(
        (module) => module.default,
        () => 'failed' as const,
      )
    }
    void load()
    return () =>
      page.value === 'failed'
        ? h(EmptyView, { type: 'error', class: 'h-full', onRetry: load })
        : page.value && h(page.value)
  })
}
