import type { ObjectDirective } from 'vue'

/** After this, the part has its full height. */
const UNFOLD_MS = 500

/**
 * `v-unfolds="isOpen"` stands on a part whose lower half folds in and out. Once that has unfolded, the whole part is
 * scrolled into view: at the end of a sheet nobody would see that something has come.
 */
export const vUnfolds: ObjectDirective<HTMLElement, boolean> = {
  updated(part, { value: isOpen, oldValue: wasOpen }) {
    if (!isOpen || wasOpen) return
    const height = new ResizeObserver(() => part.scrollIntoView({ block: 'nearest', behavior: 'smooth' }))
    height.observe(part)
    setTimeout(() => height.disconnect(), UNFOLD_MS)
  },
}
