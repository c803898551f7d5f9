/** How far along the element with the listener the finger is: 0 at or before its left edge, 1 at or beyond its right one. */
export function fractionUnder({ currentTarget, clientX }: PointerEvent): number {
  const { left, width } = (currentTarget as Element).getBoundingClientRect()
  return Math.min(Math.max((clientX - left) / width, 0), 1)
}
