import { reactive, shallowRef } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { app } from './app'

/** The user is logged in while there is a token. */
export const session = reactive({ token: preferences.getText('loginToken') ?? '' })

export const isLogin = () => session.token !== ''

export const getUserToken = () => session.token

const people = shallowRef(0)

/** Another number for everybody who comes, and for nobody. Whoever only logs in again keeps theirs, unlike the token. */
export const personHere = () => people.value

/** The user's own preferences, which the next user must not see. */
const OWN_PREFERENCES = [
  'appDataLog',
  'customerServiceMessageList',
  'leavePageTimestamp',
  'unsentTexts',
  'userAvatarUrlPath',
  'viewerId',
]

/** Begins the keys of the requests without an answer, each with its number. They are stored, so a reload forgets none. */
export const UNANSWERED = 'unanswered '

/** Lists further ones. It is stored, as the code that wrote them may not be loaded at logout. */
const FURTHER_PREFERENCES = 'ownPreferences'

export function markAsOwn(key: string): void {
  const marked = preferences.getList(FURTHER_PREFERENCES)
  if (!marked.includes(key)) preferences.set(FURTHER_PREFERENCES, [...marked, key])
}

const ownCaches = new Set<() => void>()

/** Registers what clears the user's data in memory at every logout. */
export function forgetWithUser(forget: () => void): void {
  ownCaches.add(forget)
}

const ownKeys = () => [
  ...OWN_PREFERENCES,
  ...preferences.keys(UNANSWERED),
  ...preferences.getList(FURTHER_PREFERENCES),
  FURTHER_PREFERENCES,
]

/** What a visitor has searched stays when they log in. */
function forgetUser(): void {
  if (!isLogin()) return
  // First, because a page that closes may store something.
  for (const forget of ownCaches) forget()
  for (const key of ownKeys()) preferences.remove(key)
}

function enter(token: string, isSamePerson = false): void {
  if (!isSamePerson) people.value++
  session.token = token
  if (token) app.loggedIn()
  else app.loggedOut()
}

/** `isSamePerson`: their login had run out, and what is theirs stays as it is. */
export function saveUserToken(token: string, isSamePerson = false): void {
  // One account can follow another without a logout.
  if (!isSamePerson) forgetUser()
  preferences.set('loginToken', token)
  enter(token, isSamePerson)
}

export function loginOut(): void {
  forgetUser()
  preferences.remove('loginToken')
  enter('')
}

/** Takes over a login or logout of another tab. */
export function followOtherTab(isSamePerson = false): void {
  const token = preferences.getText('loginToken') ?? ''
  if (token === session.token) return
  // That tab has removed the last user's preferences. Those stored now are the next user's, and stay.
  const stored = ownKeys().map((key) => [key, preferences.getText(key)] as const)
  if (!isSamePerson) forgetUser()
  for (const [key, value] of stored) if (value !== undefined) preferences.set(key, value)
  enter(token, isSamePerson)
}
