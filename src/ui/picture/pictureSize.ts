/** The size that a picture's address tells, as in "bay-600x800.jpg". */
export function pictureSize(address: string | null | undefined): { width: number; height: number } | null {
  const [, width, height] = /-([1-9]\d{0,4})x([1-9]\d{0,4})(?:\.\w+)?(?:[?#]|$)/.exec(address ?? '') ?? []
  return width && height ? { width: Number(width), height: Number(height) } : null
}

/** A length for a style, where there is one. */
export const pixels = (length?: number) => (length === undefined ? undefined : `${length}px`)
