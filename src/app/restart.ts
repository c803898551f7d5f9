import { watch } from 'vue'
import { ask } from '@/navigation/ask'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { useInFront } from '@/navigation/useInFront'
import { md5 } from '@/platform/md5'
import { getUserToken } from '@/service/connection/session'
import { until } from '@/util/async/wait'
import { isPlain } from '@/util/record'
import { mainShell } from './jump/mainShell'
import { action } from './state/action'
import { Loader } from './state/Loader'

/** A page to start with: its address, its argument, and what was chosen on it. */
export type StartPage = [address: string, argument?: unknown, chosen?: Record<string, unknown>]

/** What the restarted app is told, for this tab alone. */
interface Restart {
  /** Which was replaced last. */
  readonly build?: string
  readonly pages: StartPage[]
  /** What the shell shows. */
  readonly pageIndex: number
  readonly sharedCode: string
  readonly leftAt: number
  /** Tells whether the same login opens them again. */
  readonly login: string
}
/** What older builds wrote as "restart" has its days in another form. */
const RESTART = 'openPages'
const SHELL = '/main'
const TIME_LIMIT = 5000
/** If a page that opens again fails, it does so within this time of the start. */
const CIRCLE_MS = 30_000
/** Whoever opens the app later than this begins something new. */
const KEPT_FOR_MS = 3_600_000

/** The build from which the app was restarted last. */
let leftBuild: string | undefined

/** The script with which the start page begins; each build has another. */
const ownBuild = () => new URL(document.querySelector<HTMLScriptElement>('script[src]')?.src ?? location.href).pathname

/** The token itself stands in one place alone. */
const ownLogin = () => md5(getUserToken())

const openPages = () => navigator.entries.value.filter(({ kind, isOpen }) => kind === 'page' && isOpen)

/**
 * Whoever is on the home page alone, or hasn't got past the start page, starts as always. So does whoever has to log in again
 * before a friend's link opens: the login page comes up by itself, and the linked page after it.
 */
function isUnderWay([lowest, ...others]: Entry[]): boolean {
  const opened = mainShell.sharedCode ? others.filter(({ name }) => name !== '/login') : others
  return lowest?.name === SHELL && (opened.length > 0 || mainShell.pageIndex > 0)
}

/**
 * An order form that nobody has touched is complete: after a lost order people would stand before the button that orders
 * once more. And nobody waits any more for what a page was to choose.
 */
function canReopen(page: Entry): boolean {
  const isFilledIn = page.wasTypedIn || page.holdsInput()
  return page.name === SHELL || (isPlain(page.argument) && !isFilledIn && !page.isOrderForm && !page.isAwaited)
}

/** Returns whether there is storage for them. */
function keepPages(open: Entry[]): boolean {
  // What lies on a form, such as the next step of a new phone number, leads nowhere without it.
  const end = open.findIndex((page) => !canReopen(page))
  const pages = (isUnderWay(open) ? open : [])
    .slice(0, end < 0 ? undefined : end)
    .map(({ name, parameters, argument, chosen }): StartPage => {
      return [`${name}?${new URLSearchParams(parameters)}`, argument, chosen]
    })
  const { pageIndex, sharedCode } = mainShell
  const restart: Restart = { build: leftBuild, pages, pageIndex, sharedCode, leftAt: Date.now(), login: ownLogin() }
  try {
    sessionStorage.setItem(RESTART, JSON.stringify(restart))
    return true
  } catch {
    return false
  }
}

async function isReplaced(): Promise<boolean> {
  const answer = await fetch('/', { cache: 'no-store', signal: AbortSignal.timeout(TIME_LIMIT) }).catch(() => undefined)
  const page = answer?.ok ? await answer.text() : ''
  return page.includes('id="app"') && !page.includes(ownBuild())
}

/**
 * For code that didn't arrive: once the server has another build, only a restart brings it. The app starts anew by itself
 * and opens the same pages, unless something would be lost.
 */
export const restartIfReplaced = action(async () => {
  // Some cache may bring the same build again, and again. But the connection may also have been too slow for the new one.
  if ((leftBuild === ownBuild() && performance.now() < CIRCLE_MS) || !(await isReplaced())) return
  const question = { title: '沐程已更新', content: '重新打开后才能看到这里，未提交的内容不会保留' }
  const losesNothing = openPages().every(canReopen) && !navigator.holdsInput
  if (!losesNothing && (await ask({ ...question, cancel: '稍后', confirm: '重新打开' })) !== 'confirm') return
  leftBuild = ownBuild()
  // Without storage nobody would notice a circle.
  if (keepPages(openPages())) location.reload()
})

/**
 * Whatever the phone does with the app while nobody sees it, people come back to where they were: also to what has opened
 * meanwhile. Of an app that breaks down before their eyes no page opens again.
 */
export function keepPlace(): void {
  const isInFront = useInFront()
  watch([() => (isInFront() ? [] : openPages()), ownLogin], ([pages]) => keepPages(pages))
  // Not every browser hides the app before a reload.
  window.addEventListener('pagehide', () => isInFront() && keepPages(openPages()))
}

/** The pages that were open before the app started anew, from the bottom up, unless somebody has come for something else. */
export function pagesToReopen(): StartPage[] | undefined {
  try {
    const restart: Restart | null = JSON.parse(sessionStorage.getItem(RESTART) ?? 'null')
    sessionStorage.removeItem(RESTART)
    // Once another build has come, the older one may still be back for want of a connection, and must be left again.
    leftBuild = restart?.build === ownBuild() ? restart.build : undefined
    // Whoever had other pages open had gone on from there.
    if (restart?.pages.length === 0) mainShell.sharedCode ||= restart.sharedCode
    if (restart?.login !== ownLogin() || !restart.pages.length || mainShell.sharedCode) return undefined
    if (Date.now() - restart.leftAt > KEPT_FOR_MS) return undefined
    mainShell.pageIndex = restart.pageIndex
    Loader.isReopening = true
    void until(() => !!navigator.topPage?.view.value && navigator.topPage.isBuilt).then(() => {
      Loader.isReopening = false
    })
    return restart.pages
  } catch {
    return undefined
  }
}
