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
