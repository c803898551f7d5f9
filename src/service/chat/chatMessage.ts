import type { KINDS } from '../api/common'

// What travels between the app and the chat server: for private letters and for customer service alike.

/** Who takes part in a conversation. */
export enum Party {
  user = 1,
  agent = 2,
  robot = 3,
}

export const ROBOT_ID = 1

export enum ChatType {
  text = 1,
  picture = 2,
  /** A product's card, as JSON. */
  product = 3,
  /** One of the robot's prepared messages, as JSON. */
  smart = 4,
  notice = 5,
  /** The robot offers an agent. */
  prompt = 6,
}

/** A chat server closes the connection at a message that is too long. What the robot gets must fit into a web address. */
export const LONGEST_MESSAGE = 20_000

/** How far a message has come. */
export enum Delivery {
  /** The server hasn't confirmed it in time, or has refused it. Only the app has this status. */
  failed = -2,
  sending = -1,
  sent = 1,
  delivered = 2,
  read = 3,
}

export enum AgentState {
  online = 1,
  offline = 2,
  busy = 3,
}

/** When the robot says one of its prepared messages. */
export enum SmartKey {
  welcome = 1,
  noReply = 2,
  busy = 3,
  offline = 4,
}

export enum NoticeKind {
  assigned = 1,
  ended = 2,
  handedOver = 3,
}

/** By this the server knows a message: `mark` is its id, and `time` is in milliseconds. */
export type MessageMark = { mark: string; time: number }

export type MessageStatus = { mark: string; status: Delivery }

export interface MessageExtras {
  /** A message has only some of these fields, depending on its type. */
  [KINDS]?: object
  /** Said by the robot or to it. Such a message is saved with `saveMessage`, not sent through the socket. */
  isRobotMessage?: boolean
  /** Which smart message, or which notice. */
  messageType?: SmartKey | NoticeKind
  /** The content is HTML. */
  isRichText?: boolean
  /** One of the common questions (`CommonQuestion`) or its answer. The fields of the `CommonQuestion` follow. */
  isAutoSend?: boolean
  id?: number
  title?: string
  content?: string
}

/** What the app says of a message that it sends; the server adds the rest. */
export type Outgoing = {
  mark: string
  type: ChatType
  content: string
  to_type: Party
  to_id: number
  platform?: number
}

/** A message between a user and an agent, the robot or another user. */
export type ChatMessage = Outgoing & {
  time: number
  status: Delivery
  from_type: Party
  from_id: number
  ext?: MessageExtras
  /** The name of the user or agent who wrote it. */
  from_nickname?: string | null
  /** The time that stands above it; only the app writes it. */
  recordTime?: string
  /** Messages between this time and its own may be missing on this phone. Only the app writes it. */
  missedSince?: number
}

export const isUnconfirmed = ({ status }: ChatMessage): boolean => status < Delivery.sent

/** A message that the back end has was sent, even if it was saved there with the status `sending`. */
export const atLeastSent = (told: number | undefined): Delivery => Math.max(told ?? 0, Delivery.sent)

/** The events of the chat server, with the `data` of each. */
export interface ServerEvents {
  /** The server has accepted the user's login. */
  connection: unknown
  /** The server has the user's message. */
  send: MessageMark
  receiveMsg: ChatMessage
  /** The other side has received the user's message. */
  service: { mark: string }
  read: { marks: string[] }
  msg_status: MessageStatus[]
  /** Another agent has taken over. */
  new_admin: { admin_id?: string; admin_nickname?: string }
  lineStatus: { status: AgentState }
  /** The server refuses the user's message, and says why. Not all servers say which message. */
  validationError: { mark?: string } | null
}

export interface ClientEvents {
  send: Outgoing
  service: MessageMark
  read: { marks: MessageMark[] }
}
