import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { Portrait } from './picture/names.ts'
import { picture } from './picture.ts'
import { collection } from './store.ts'

export interface Account {
  readonly id: number
  readonly nickname: string
  readonly avatar: string
  /** Empty while none is bound. */
  readonly phone: string
  readonly email: string
  /** "salt:hash"; empty until the account has one. */
  readonly password: string
  /** 0 not told, 1 male, 2 female. */
  readonly sex: number
  readonly signature: string
  /** Yuan. */
  readonly wallet: number
  readonly points: number
  /** By the operator, or because the owner deleted it. */
  readonly disabled: boolean
}

/** The seeded accounts log in with it. It is for development only. */
export const DEVELOPMENT_PASSWORD = 'Mucheng@123'

export const accounts = collection<Account>('accounts', () => {
  const password = hashPassword(DEVELOPMENT_PASSWORD)
  const seeded = (id: number, phone: string, nickname: string, portrait: Portrait, more: Partial<Account> = {}) => ({
    ...NEWCOMER,
    id,
    phone,
    nickname,
    avatar: picture(portrait),
    password,
    ...more,
  })
  return [
    seeded(1, '13800138000', '林小满', 'avatar-straw-hat', {
      sex: 2,
      signature: '去看海的路上',
      wallet: 268.5,
      points: 2860,
    }),
    seeded(2, '13800138001', '阿杉慢慢走', 'avatar-girl-pigtails'),
  ]
})

const NEWCOMER = {
  email: '',
  password: '',
  sex: 0,
  signature: '',
  wallet: 0,
  points: 0,
  disabled: false,
}

/** A first login by phone opens an account. */
export function openAccount(phone: string): Account {
  return accounts.add({ ...NEWCOMER, phone, nickname: `旅行者${phone.slice(-4)}`, avatar: '' })
}

export function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex')
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`
}

export function isPassword(account: Account, password: string): boolean {
  const [salt, hash] = account.password.split(':')
  if (!salt || !hash) return false
  return timingSafeEqual(scryptSync(password, salt, 32), Buffer.from(hash, 'hex'))
}

interface Session {
  id: number
  user_id: number
  /** Of the token, which only the app knows. */
  digest: string
}

const sessions = collection<Session>('sessions')

const digest = (token: string) => createHash('sha256').update(token).digest('hex')

/** The token of a new session. */
export function signIn(account: Account): string {
  const token = randomBytes(24).toString('base64url')
  sessions.add({ user_id: account.id, digest: digest(token) })
  return token
}

/** The owner of a token, be the account disabled or not. */
export function signedIn(token: string | undefined): Account | undefined {
  const session = token && sessions.first({ digest: digest(token) })
  return session ? accounts.find(session.user_id) : undefined
}
