/** A press that moves farther than this is a drag. */
const SLOP = 6

/** Words that can be copied, and fields, keep what a mouse does there. */
const KEEPS_MOUSE =
  'input:not([type="radio"], [type="checkbox"]), textarea, select, video, .select-text, [contenteditable]'

function touchEvent(type: string, mouse: MouseEvent, target: EventTarget): Event {
  const touch = { ...pointOf(mouse), identifier: 0, target }
  const down = type === 'touchend' ? [] : [touch]
  const event = new Event(type, { bubbles: true, cancelable: true })
  return Object.assign(event, { touches: down, targetTouches: down, changedTouches: [touch] })
}

const pointOf = ({ clientX, clientY, pageX, pageY, screenX, screenY }: MouseEvent) => ({
  clientX,
  clientY,
  pageX,
  pageY,
  screenX,
  screenY,
})

function scrollableAround(target: Element, axis: 'x' | 'y'): Element | null {
  for (let element: Element | null = target; element; element = element.parentElement) {
    const [length, room] =
      axis === 'x' ? [element.scrollWidth, element.clientWidth] : [element.scrollHeight, element.clientHeight]
    const overflow = getComputedStyle(element)[axis === 'x' ? 'overflowX' : 'overflowY']
    if (length > room && (overflow === 'auto' || overflow === 'scroll')) return element
  }
  return null
}

const snapsToScreens = (element: Element) => getComputedStyle(element).scrollSnapType === 'y mandatory'

/**
 * Lets a mouse do what a finger does on a phone: pull lists down, draw pictures and wheels, and push along the rows that
 * run out of a card.
 */
export function emulateTouch(): void {
  let target: Element | null = null
  let last: MouseEvent
  let scrolled: Element | null | undefined
  let isDragging = false

  function drag(event: MouseEvent): void {
    if (!target) return
    const [x, y] = [last.clientX - event.clientX, last.clientY - event.clientY]
    if (!isDragging && Math.hypot(x, y) < SLOP) return
    isDragging = true
    last = event
    if (!target.dispatchEvent(touchEvent('touchmove', event, target))) return
    if (scrolled === undefined) scrolled = scrollableAround(target, Math.abs(x) > Math.abs(y) ? 'x' : 'y')
    if (scrolled && snapsToScreens(scrolled)) {
      // The element stops only at whole screens, so each small step would turn a page. The whole drag turns one.
      scrolled.scrollBy({ top: Math.sign(y) * scrolled.clientHeight, behavior: 'smooth' })
      scrolled = null
    }
    scrolled?.scrollBy(x, y)
  }

  window.addEventListener('mousedown', (event) => {
    const pressed = event.target
    if (event.button !== 0 || !(pressed instanceof Element) || pressed.closest(KEEPS_MOUSE)) return
    target = pressed
    last = event
    scrolled = undefined
    isDragging = false
    target.dispatchEvent(touchEvent('touchstart', event, target))
  })
  window.addEventListener('mousemove', drag)
  window.addEventListener('mouseup', (event) => {
    target?.dispatchEvent(touchEvent('touchend', event, target))
    target = null
    // The click follows this event, and has to hear that it ends a drag.
    setTimeout(() => {
      if (!target) isDragging = false
    })
  })
  // A finger that has moved doesn't tap, so the click at the end of a drag is swallowed.
  window.addEventListener(
    'click',
    (event) => {
      if (!isDragging) return
      event.stopPropagation()
      event.preventDefault()
    },
    { capture: true },
  )
  window.addEventListener('dragstart', (event) => event.preventDefault())
}
