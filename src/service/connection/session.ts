import { reactive, shallowRef } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { app } from './app'

/** The user is logged in while there is a token. */
export const session = reactive({ token: preferences.getText('loginToken') ?? '' })

export const isLogin = () => session.token !== ''

export const getUserToken = () => session.token

const userNumber = shallowRef(0)

/**
 * A number that stands for whoever uses the app now, also for a visitor. Code that has to wait compares it before and after, to
 * see whether somebody else uses the app since. It changes with each login and logout, but not when a login has run out and is
 * renewed.
 */
export const currentUser = () => userNumber.value

/** The user's own preferences, which the next user must not see. */
const OWN_PREFERENCES = [
  'appDataLog',
  'customerServiceMessageList',
  'leavePageTimestamp',
  'unsentTexts',
  'userAvatarUrlPath',
  'viewerId',
]

/** Begins the keys under which the phone stores what was sent and hasn't worked yet: see `sendChange`. */
export const UNANSWERED = 'unanswered '

/** The preference that lists further keys. It is stored because at logout the code that knows them may not be loaded. */
const FURTHER_PREFERENCES = 'ownPreferences'

/** Has a preference removed at logout. */
export function removeAtLogout(key: string): void {
  const marked = preferences.getList(FURTHER_PREFERENCES)
  if (!marked.includes(key)) preferences.set(FURTHER_PREFERENCES, [...marked, key])
}

const logoutCallbacks = new Set<() => void>()

/** Runs at every logout, and before another account logs in. For what is in memory of the user; `removeAtLogout` is for the phone's storage. */
export function onLogout(callback: () => void): void {
  logoutCallbacks.add(callback)
}

const ownKeys = () => [
  ...OWN_PREFERENCES,
  ...preferences.keys(UNANSWERED),
  ...preferences.getList(FURTHER_PREFERENCES),
  FURTHER_PREFERENCES,
]

function removeUserData(): void {
  // A visitor who logs in keeps what they have searched for, say.
  if (!isLogin()) return
  // This comes first: it also closes the user's pages, and a page may store something as it closes.
  for (const callback of logoutCallbacks) callback()
  for (const key of ownKeys()) preferences.remove(key)
}

function changeSession(token: string, isSameUser = false): void {
  if (!isSameUser) userNumber.value++
  session.token = token
  if (token) app.loggedIn()
  else app.loggedOut()
}

/** Logs in. `isSameUser`: the user's login had run out, and their pages and preferences stay. */
export function saveUserToken(token: string, isSameUser = false): void {
  // Another account can log in without a logout before.
  if (!isSameUser) removeUserData()
  preferences.set('loginToken', token)
  changeSession(token, isSameUser)
}

export function loginOut(): void {
  removeUserData()
  preferences.remove('loginToken')
  changeSession('')
}

/** Logs this tab in or out, as another tab has done. */
export function followOtherTab(isSameUser = false): void {
  const token = preferences.getText('loginToken') ?? ''
  if (token === session.token) return
  // The other tab has removed the last user's preferences already. Those stored now are the next user's, and are put back.
  const stored = ownKeys().map((key) => [key, preferences.getText(key)] as const)
  if (!isSameUser) removeUserData()
  for (const [key, value] of stored) if (value !== undefined) preferences.set(key, value)
  changeSession(token, isSameUser)
}
