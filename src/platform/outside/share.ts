export interface Shared {
  title?: string
  text?: string
  url?: string
  files?: File[]
}

/** Whether this device can hand such content to its other apps. */
export const canShare = (content: Shared) => navigator.canShare?.(content) ?? false

/** Lets the user send something with another app; returns whether they did. Call it within a tap. */
export async function share(content: Shared): Promise<boolean> {
  if (!canShare(content)) return false
  try {
    await navigator.share(content)
    return true
  } catch {
    return false
  }
}

/** Lets the user keep a file with the phone's own menu; returns whether they did, and nothing where it didn't come up. */
export async function offerFile(file: File): Promise<boolean | undefined> {
  const content = { files: [file] }
  if (!canShare(content)) return undefined
  return navigator.share(content).then(
    () => true,
    ({ name }: DOMException) => (name === 'AbortError' ? false : undefined),
  )
}
