import { type BaseModel, CHANGED, FAILED } from '@/service/model/BaseModel'

/** What to say of a failure: what became of a request without an answer, what has changed, or else the words for a refusal. */
export const wordsFor = ({ code, message }: BaseModel<unknown>, refusal: string): string =>
  ((code === FAILED || code === CHANGED) && message) || refusal
