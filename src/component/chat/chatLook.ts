import type { Component } from 'vue'
import type { ChatMessage, ChatType } from '@/service/chat/chatMessage'
import type { ChatProduct } from './chatProduct'

/** How a chat's page wants its messages shown. */
export interface ChatLook {
  /** Draws the further types of message, or one of the common ones in another way. Each gets `RowProps`. */
  readonly rows?: Partial<Record<ChatType, Component>>
  /** The address of the other side's avatar. */
  readonly avatar: string
  /** What a tap on an avatar does. */
  readonly openSender?: (isOwn: boolean) => void
  /** The name that stands above each message of the other side. */
  readonly nameOf?: (message: ChatMessage) => string
  /** The user's own words stand on the accent colour. */
  readonly isTinted?: boolean
  /** A product's card fills the row beside the avatar. */
  readonly hasWideCards?: boolean
  /** Whether the app has sent a card by itself, because the user came from that product's page. */
  readonly isAutomatic: (card: ChatProduct) => boolean
  readonly openProduct: (card: ChatProduct) => void
  /** Sends once more what has failed. */
  readonly resend: (message: ChatMessage) => void
}

export interface RowProps {
  message: ChatMessage
  isOwn: boolean
  look: ChatLook
}
