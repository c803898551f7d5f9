import {
  type AgentState,
  type ChatMessage,
  type MessageMark,
  type MessageStatus,
  Party,
  ROBOT_ID,
  type SmartKey,
} from '../chat/chatMessage'
import { WITH_TOKEN, WRITES } from '../connection/BaseService'
import { trackChange } from '../connection/changes'
import { main } from '../connection/main'

/** In milliseconds. On a connection that is dead without saying so, a chat would otherwise wait for minutes. */
const TIME_LIMIT = 15_000
const WITHIN_LIMIT = { ...WITH_TOKEN, timeLimit: TIME_LIMIT }

export interface CustomerService {
  /** The number for calls from China, and from abroad. */
  tel?: string
  net?: string
  /** The page of a customer service that another company runs. */
  url?: string | null
}

export const getCustomer = () => main.get<CustomerService>('/customer/service')

export interface ChatGroup {
  group: string
  /** The user has deleted what was said up to then, in milliseconds. */
  deleted_until?: number
}

/** The conversation with customer service. */
export const getGroupId = () =>
  main.get<ChatGroup>('/consults/getGroupId', { to_id: ROBOT_ID, to_type: Party.robot }, WITHIN_LIMIT)

/** The letters with another user. */
export const getLetterGroupId = (parameters: { to_id: number }) =>
  main.get<ChatGroup>('/consults/getGroupId', { ...parameters, to_type: Party.user }, WITHIN_LIMIT)

/** A message as the back end keeps it: without the fields that only the app sets. */
type KeptMessage = Omit<ChatMessage, 'platform' | 'recordTime' | 'missedSince'>

export interface MessageSpan {
  group: string
  /** In milliseconds, as is `end_time`. */
  start_time: number
  /** 0 for all until now. */
  end_time?: number
  /** If there are more messages in that time, only the last ones come. */
  limit?: number
}

/** What was said within some time, the oldest first. */
export const getGroupMessageList = ({ end_time = 0, ...span }: MessageSpan) =>
  main.get<{ total: number; list: KeptMessage[] }>('/consults/groupMsg', { ...span, end_time }, WITHIN_LIMIT)

export const getBatchMessageStatus = ({ marks }: { marks: MessageMark[] }) =>
  main.post<{ total: number; list: MessageStatus[] }>(
    '/consults/msgStatus',
    { marks: JSON.stringify(marks) },
    WITHIN_LIMIT,
  )

/** Ids for the next messages. The app fetches them ahead, so that a message has one before it is sent. */
export const getMessageMarks = () => main.get<{ marks: (string | number)[] }>('/consults/marks', {}, WITHIN_LIMIT)

/**
 * Hands over a message that didn't go through the socket. If it got there after all, the back end keeps it only once.
 * As this is a GET request, each field of `ext` becomes a parameter of its own.
 */
export const saveMessage = ({ ext = {}, ...message }: ChatMessage) => {
  const extras = Object.fromEntries(Object.entries(ext).map(([key, value]) => [`ext[${key}]`, value]))
  return trackChange(
    main.get<MessageMark & MessageStatus>('/consults/saveMessage', { ...message, ...extras }, WITHIN_LIMIT),
  )
}

export const deleteMessage = ({ marks }: { marks: MessageMark[] }) =>
  main.post('/consults/deleteMessage', { marks: JSON.stringify(marks) }, WRITES)

/** Whether an agent is there, and who. */
export const getMyServiceId = () =>
  main.get<{ status: AgentState; service_id?: number | null; service_name?: string | null; group?: string | null }>(
    '/consults/serviceId',
    {},
    WITHIN_LIMIT,
  )

export interface CommonQuestion {
  id: number
  title: string
  /** HTML. */
  content: string
}

export const getAllProblems = () => main.get<CommonQuestion[]>('/consults/problems', {}, WITH_TOKEN)

export const getCommonProblem = () => main.get<CommonQuestion[]>('/consults/commonProblem', {}, WITH_TOKEN)

/** Something that the robot has ready to say. */
export interface SmartMessage {
  content?: string
  /** 1: the questions in `problems` are shown below it. */
  issue_linkage?: number
  problems?: CommonQuestion[]
  /** The robot says it when nobody has answered the user for this many minutes. */
  time?: number
}

export type SmartMessages = Partial<Record<SmartKey, SmartMessage>>

export const getSmartMessage = () => main.get<SmartMessages>('/consults/smartMessage', {}, WITH_TOKEN)
