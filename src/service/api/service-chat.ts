import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'

export interface CustomerService {
  /** The number for calls from China, and from abroad. */
  tel?: string
  net?: string
  /** A customer-service page elsewhere. */
  url?: string | null
}

export const getCustomer = () => main.get<CustomerService>('/customer/service')

/** Names a message: its id, and its time in milliseconds. */
export type MessageMark = { mark: string; time: number }

export interface MessageExtras {
  /** Kept by `saveMessage`, not sent through the socket. */
  isRobotMessage?: boolean
  /** Which smart message, or which notice. */
  messageType?: number
  /** The content is HTML. */
  isRichText?: boolean
  /** It comes from a `Problem`, whose fields follow. */
  isAutoSend?: boolean
  id?: number
  title?: string
  content?: string
}

/** A message between a user and an agent, the robot or another user; the sockets carry the same. */
export type ConsultMessage = MessageMark & {
  /** -1 on its way, 1 sent, 2 delivered, 3 read. */
  status: number
  /** 1 a user, 2 an agent, 3 the robot. */
  from_type: number
  from_id: number
  to_type: number
  to_id: number
  /** 1 text, 2 a picture, 3 goods, 4 a smart message, 5 a notice, 6 the offer of an agent. */
  type: number
  content: string
  ext?: MessageExtras
  from_nickname?: string
  /** For display only. */
  recordTime?: string
  platform?: number
}

/** The conversation with customer service. */
export const getGroupId = () =>
  main.get<{ group: string }>('/consults/getGroupId', { to_id: 1, to_type: 3 }, WITH_TOKEN)

/** The letters with another user. */
export const getLetterGroupId = (parameters: { to_id: number }) =>
  main.get<{ group: string }>('/consults/getGroupId', { ...parameters, to_type: 1 }, WITH_TOKEN)

/** The messages since `start_time`, in milliseconds. */
export const getGroupMessageList = (parameters: { group: string; start_time: number }) =>
  main.get<{ total: number; list: ConsultMessage[] }>('/consults/groupMsg', { ...parameters, end_time: 0 }, WITH_TOKEN)

export const getBatchMessageStatus = ({ marks }: { marks: MessageMark[] }) =>
  main.post<{ total: number; list: { mark: string; status: number }[] }>(
    '/consults/msgStatus',
    { marks: JSON.stringify(marks) },
    WITH_TOKEN,
  )

/** Fresh marks for the next messages. */
export const getMessageMarks = () => main.get<{ marks: (string | number)[] }>('/consults/marks', {}, WITH_TOKEN)

/** Keeps a message that didn't go through the socket. The address holds its extras one by one. */
export const saveMessage = ({ ext = {}, ...message }: ConsultMessage) => {
  const extras = Object.fromEntries(Object.entries(ext).map(([key, value]) => [`ext[${key}]`, value]))
  return main.get<MessageMark & { status: number }>('/consults/saveMessage', { ...message, ...extras }, WITH_TOKEN)
}

export const deleteMessage = ({ marks }: { marks: MessageMark[] }) =>
  main.post('/consults/deleteMessage', { marks: JSON.stringify(marks) }, WITH_TOKEN)

/** Whether an agent is there: 1 yes, 2 no, 3 busy. */
export const getMyServiceId = () =>
  main.get<{ status: 1 | 2 | 3; service_id?: number; service_name?: string; group?: string }>(
    '/consults/serviceId',
    {},
    WITH_TOKEN,
  )

export interface Problem {
  id: number
  title: string
  /** HTML. */
  content: string
}

export const getAllProblems = () => main.get<Problem[]>('/consults/problems', {}, WITH_TOKEN)

export const getCommonProblem = () => main.get<Problem[]>('/consults/commonProblem', {}, WITH_TOKEN)

export const getSmartMessage = () => main.get('/consults/smartMessage', {}, WITH_TOKEN)
