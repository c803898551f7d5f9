/** How far along the element that listens a finger is, from 0 to 1. It may have gone past the ends. */
export function shareUnder({ currentTarget, clientX }: PointerEvent): number {
  const { left, width } = (currentTarget as Element).getBoundingClientRect()
  return Math.min(Math.max((clientX - left) / width, 0), 1)
}
