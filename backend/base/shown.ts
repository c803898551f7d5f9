import { CHANGED } from '../../src/service/model/BaseModel.ts'
import type { Call } from './endpoint.ts'
import { refuse } from './refusal.ts'

/** For what can't be had any more as a form offers it. The app then shows what can, and waits for another tap. */
export function refuseChanged(news: string): never {
  refuse(news, CHANGED)
}

/** Compares what a form showed, which comes with its request, with what is so now. Apps needn't send it. */
export function mustBeShown({ text }: Call, name: `shown_${string}`, now: string, news: string): void {
  if (text(name, now) !== now) refuseChanged(`${news}，请核对后重新提交`)
}
