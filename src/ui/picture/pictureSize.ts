interface Size {
  width: number
  height: number
  /** Where the subject lies, in percent from the top. */
  focus?: string
}

/** The size that a picture's address tells, as in "bay-600x800.jpg", or "bay-600x800y45.jpg" with its subject's place. */
export function pictureSize(address: string | null | undefined): Size | null {
  const size = /-([1-9]\d{0,4})x([1-9]\d{0,4})(?:y(\d+))?(?:\.\w+)?(?:[?#]|$)/.exec(address ?? '')
  return size && { width: Number(size[1]), height: Number(size[2]), focus: size[3] }
}

/** A length for a style, where there is one. */
export const pixels = (length?: number) => (length === undefined ? undefined : `${length}px`)
