import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { renewLogin } from './renewLogin'
import { verifyPhone } from './verifyPhone'

const PAGES = ['/login', '/me/phoneForceBind']

/** Whether people log in on this page, or verify their phone number. The app also opens these pages by itself. */
export const identifiesUser = ({ name }: Entry) => PAGES.includes(name)

/**
 * Whether people are logging in or verifying their phone number, or the app asks them to. Afterwards the pages that were open
 * above the shell may have closed.
 */
export const isIdentifying = () =>
  renewLogin.isRunning ||
  verifyPhone.isRunning ||
  navigator.entries.value.some((entry) => entry.isOpen && identifiesUser(entry))
