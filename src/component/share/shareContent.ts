import { navigator } from '@/navigation/Navigator'
import type { ShareContent } from './content'
import ShareContentSheet from './ShareContentSheet.vue'

interface ShareListeners {
  /** The content was sent, or its link copied. */
  onShareSuccess?(): void
  /** With it the sheet offers "删除", and stays open until the listener closes it. */
  onDelete?(closeSheet: () => void): void
}

/** Opens the share sheet of one piece of content. Returns true when the person has reported it there. */
export const shareContent = (content: ShareContent, listeners: ShareListeners = {}) =>
  navigator.sheet(ShareContentSheet, { content, ...listeners })
