import type { Plugin } from 'vite'

const EVERY_CHILD = /(?<=[{}]):is\((\.[^\s(){},>]+>\*)\)/g
const ALL_BUT_THE_LAST = /(?<=[{}]):where\((\.[^\s(){},>]+)>(:not\(:last-child\))\)/g

/**
 * Tailwind wraps the selectors of `*:` and `divide-` whole, so the browser tries every one of them on every element of
 * the app. With the parent's class in front, it skips those whose parent isn't there. The new selectors match the same
 * elements, with the same specificity.
 */
export function childSelectors(): Plugin {
  return {
    name: 'child-selectors',
    enforce: 'post',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css') || typeof file.source !== 'string') continue
        file.source = file.source.replace(EVERY_CHILD, '$1').replace(ALL_BUT_THE_LAST, ':where($1)>:where($2)')
      }
    },
  }
}
