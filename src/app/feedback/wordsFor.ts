import { type BaseModel, CHANGED, NO_ANSWER } from '@/service/model/BaseModel'

/**
 * What a page tells of a failure. If no answer arrived, `message` says what to do next, and after `CHANGED` what has
 * changed. For any other refusal the page has words of its own: `refusal`.
 */
export const wordsFor = ({ code, message }: BaseModel<unknown>, refusal: string): string =>
  ((code === NO_ANSWER || code === CHANGED) && message) || refusal
