import { type BaseModel, FAILED } from '@/service/model/BaseModel'

/** What to say of a failure: what became of a request without an answer, or else the words for a refusal. */
export const wordsFor = ({ code, message }: BaseModel<unknown>, refusal: string): string =>
  (code === FAILED && message) || refusal
