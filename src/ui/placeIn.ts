/**
 * Where a part of the page lies in another one, in the pixels of styles. Those of rectangles are smaller while the app is zoomed,
 * as on a phone that asks for computers' pages.
 */
export function placeIn(outer: Element, part: Element): DOMRect {
  const [around, own] = [outer.getBoundingClientRect(), part.getBoundingClientRect()]
  // Browsers without `currentCSSZoom` give rectangles in the pixels of styles.
  const zoom = outer.currentCSSZoom || 1
  return new DOMRect((own.x - around.x) / zoom, (own.y - around.y) / zoom, own.width / zoom, own.height / zoom)
}
