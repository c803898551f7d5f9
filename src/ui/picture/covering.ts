interface Size {
  readonly width: number
  readonly height: number
}

/**
 * The transform, as CSS's `matrix()` takes it, that is nearest to the wanted one and leaves nothing of the frame bare.
 * Untransformed, the picture lies in the frame's upper left corner; it grows around its middle.
 */
export function covering([wanted = 1, , , , x = 0, y = 0]: readonly number[], picture: Size, frame: Size): number[] {
  const scale = Math.max(wanted, frame.width / picture.width, frame.height / picture.height)
  function limit(shift: number, side: keyof Size): number {
    const atStart = (picture[side] * (scale - 1)) / 2
    const overhang = picture[side] * scale - frame[side]
    return Math.min(Math.max(shift, atStart - overhang), atStart)
  }
  return [scale, 0, 0, scale, limit(x, 'width'), limit(y, 'height')]
}
