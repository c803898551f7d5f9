/*
 * Serves the prepared questions of the robot, and saves and deletes the messages between a user
 * and the robot. What either of the two said arrives in a request, is turned into a draft with the
 * ids of the logged-in user and the robot, and is stored as read without telling any open chat.
 * Saving the same draft again returns the stored message. Some saved messages also lead an agent,
 * a little later, to answer what was left.
 */
import { ChatType, Delivery, type MessageExtras, Party, ROBOT_ID } from '../../../src/service/chat/chatMessage.ts'
import type * as api from '../../../src/service/MainService.ts'
import { readList } from '../../../src/util/json.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import { answerWhatWasLeft, saysWhoServes } from './agents.ts'
import { later } from './connections.ts'
import { namedMessages } from './history.ts'
import { type Draft, isWithRobot, keep, repeated } from './post.ts'
import { commonQuestions, mostCommonQuestions, smartMessages } from './seed/commonQuestions.ts'
import { chatMessages } from './store.ts'

const isTrue = (text: string) => text === 'true'

/** How each extra is read from the request, where all of them are texts. */
const EXTRAS: { [Key in keyof Required<MessageExtras> & string]: (text: string) => MessageExtras[Key] } = {
  isRobotMessage: isTrue,
  isRichText: isTrue,
  isAutoSend: isTrue,
  messageType: Number,
  id: Number,
  title: String,
  content: String,
}

/**
 * Extras that the request lacks stay absent instead of turning into false, NaN or an empty text,
 * and unknown ones are ignored: ext[id]=7 alone gives { id: 7 }.
 */
function readExtras({ parameters, text }: Call): MessageExtras {
  const sent = Object.entries(EXTRAS).filter(([key]) => `ext[${key}]` in parameters)
  return Object.fromEntries(sent.map(([key, read]) => [key, read(text(`ext[${key}]`, ''))]))
}

/** The message to save. It is always one between the logged-in user and the robot, whoever the request names. */
function readDraft(call: Call): Draft {
  const { account, text, number } = call
  const [from_type, type] = [number('from_type'), number('type')]
  // Keeps a request from storing words in the name of an agent.
  if (from_type !== Party.user && from_type !== Party.robot) refuse('只能保存与机器人的消息')
  if (!(type in ChatType)) refuse('不支持这种消息')
  const between =
    from_type === Party.user
      ? { from_id: account.id, to_type: Party.robot, to_id: ROBOT_ID }
      : { from_id: ROBOT_ID, to_type: Party.user, to_id: account.id }
  // The length of the content is not limited here, because keep applies LONGEST_MESSAGE when it
  // stores the draft.
  return {
    from_type,
    ...between,
    mark: text('mark'),
    type,
    content: text('content', '', Infinity),
    ext: readExtras(call),
  }
}

export const endpoints: Endpoints = {
  'GET /consults/smartMessage': ({ account: _ }): AnswerTo<typeof api.getSmartMessage> => smartMessages,

  'GET /consults/problems': ({ account: _ }): AnswerTo<typeof api.getAllProblems> => commonQuestions,

  'GET /consults/commonProblem': ({ account: _ }): AnswerTo<typeof api.getCommonProblem> => mostCommonQuestions,

  'GET /consults/saveMessage': (call): AnswerTo<typeof api.saveMessage> => {
    const draft = readDraft(call)
    // Refuses a mark that belongs to another sender or group, and so has to run before keep.
    const known = repeated(draft)
    const { mark, time, status } = known ?? keep(draft, Delivery.read)
    // Only the first save starts this, so a repeated request brings no second answer.
    if (!known && saysWhoServes(draft)) later(3000, () => answerWhatWasLeft(call.account.id))
    return { mark, time, status }
  },

  'POST /consults/deleteMessage': ({ account, text }) => {
    // Messages with an agent may be among the named ones; they are passed over without an error.
    for (const message of namedMessages(account.id, readList(text('marks', '', Infinity)))) {
      if (isWithRobot(message)) chatMessages.remove(message)
    }
  },
}
