import { randomInt } from 'node:crypto'
import { refuse } from './endpoint.ts'
import { onFailure } from './store.ts'

export interface SentCode {
  /** The phone number or e-mail address that it went to. */
  to: string
  /** What it is good for, in the operator's words: "登录", "绑定手机". */
  purpose: string
  code: number
  until: number
}

const VALID = 5 * 60_000

/**
 * Codes are never stored, and seen only in the terminal and by the operator's staff. They outlive this module: Vite
 * loads it anew when a file changes, and a code on its way is still good then.
 */
const memory = globalThis as { sentCodes?: SentCode[] }
memory.sentCodes ??= []
const sent = memory.sentCodes

const placeOf = (to: string, purpose: string) => sent.findIndex((one) => one.to === to && one.purpose === purpose)

/** A new code takes the place of the one before. */
export function sendCode(to: string, purpose: string): void {
  const older = placeOf(to, purpose)
  if (older >= 0) sent.splice(older, 1)
  const code = randomInt(100_000, 1_000_000)
  sent.push({ to, purpose, code, until: Date.now() + VALID })
  console.log(`【沐程】${to} 的验证码 ${code}，用于${purpose}，5 分钟内有效`)
}

/** Takes the code: it is good once, and for one purpose. */
export function useCode(to: string, purpose: string, code: number): void {
  const place = placeOf(to, purpose)
  const found = sent[place]
  if (found?.code !== code) refuse('验证码错误')
  if (found.until < Date.now()) refuse('验证码已过期，请重新获取')
  sent.splice(place, 1)
  onFailure(() => sent.push(found))
}

export const validCodes = (): readonly SentCode[] => sent.filter((one) => one.until > Date.now())
