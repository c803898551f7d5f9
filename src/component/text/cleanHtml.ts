import DOMPurify, { type Config } from 'dompurify'
import { getImgUrl } from '@/app/getImgUrl'

/** Text, lists, tables and media. Nothing that acts, and nothing that takes the app's own classes for a disguise. */
const RULES: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'audio'],
  FORBID_ATTR: ['class', 'id', 'name', 'popover', 'autoplay'],
}

const purifier = DOMPurify()

purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName !== 'IMG') return
  node.setAttribute('src', getImgUrl(node.getAttribute('src')))
  node.setAttribute('loading', 'lazy')
})

export function cleanHtml(html: string): string {
  return purifier.sanitize(html, RULES)
}
