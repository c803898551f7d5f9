import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { md5 } from '@/platform/md5'
import { onForeground } from '@/platform/phone/lifeCycle'
import { getUserToken } from '@/service/connection/session'
import { isPlain } from '@/util/record'
import { mainShell } from './jump/mainShell'
import { hasSharedCode } from './jump/sharedLink'
import { action } from './state/action'

/** A page to start with: its address, and its argument. */
export type StartPage = [address: string, argument?: unknown]

/** What the restarted app is told, for this tab alone. */
interface Restart {
  /** Which was replaced last. */
  readonly build?: string
  readonly pages: StartPage[]
  /** What the shell shows. */
  readonly pageIndex: number
  readonly leftAt: number
  /** Tells whether the same login opens them again. */
  readonly login: string
}
const RESTART = 'restart'
const TIME_LIMIT = 5000
/** Whoever opens the app later than this begins something new. */
const KEPT_FOR_MS = 3_600_000
/** A web page that hasn't come by then won't take the app's place. */
const LEAVING_MS = 30_000

/** The build from which the app was restarted last. */
let leftBuild: string | undefined

/** The script with which the start page begins; each build has another. */
const ownBuild = () => new URL(document.querySelector<HTMLScriptElement>('script[src]')?.src ?? location.href).pathname

/** The token itself stands in one place alone. */
const ownLogin = () => md5(getUserToken())

const openPages = () => navigator.entries.value.filter(({ kind, isOpen }) => kind === 'page' && isOpen)

const DATE = '$date'

/** In JSON a date would be a text like any other. */
function markDate(this: Record<string, unknown>, key: string, value: unknown) {
  return this[key] instanceof Date ? { [DATE]: value } : value
}

const readDate = (_: string, value: { [DATE]?: string } | null) => (value?.[DATE] ? new Date(value[DATE]) : value)

/** Without those whose arguments can't be stored. Throws where there is no storage. */
function keepPages(): void {
  const pages = openPages()
    .filter(({ argument }) => isPlain(argument))
    .map(({ name, parameters, argument }): StartPage => [`${name}?${new URLSearchParams(parameters)}`, argument])
  const { pageIndex } = mainShell
  const restart: Restart = { build: leftBuild, pages, pageIndex, leftAt: Date.now(), login: ownLogin() }
  sessionStorage.setItem(RESTART, JSON.stringify(restart, markDate))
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
  // Some cache may bring the same build again, and again.
  if (leftBuild === ownBuild() || !(await isReplaced())) return
  const question = { title: '沐程已更新', content: '重新打开后才能看到这里，未提交的内容不会保留' }
  const losesNothing = openPages().every(({ argument }) => isPlain(argument)) && !navigator.holdsInput
  if (!losesNothing && (await ask({ ...question, cancel: '稍后', confirm: '重新打开' })) !== 'confirm') return
  try {
    leftBuild = ownBuild()
    keepPages()
    location.reload()
  } catch {
    // Without storage nobody would notice a circle.
  }
})

/** For who leaves the app to come back: whatever the phone does with it meanwhile, the same pages will be open. */
export function keepPlace(): void {
  try {
    keepPages()
    // The phone or the browser may have kept the app itself.
    const forget = () => sessionStorage.removeItem(RESTART)
    window.addEventListener('pageshow', forget, { once: true })
    const stop = onForeground(() => {
      forget()
      stop()
    })
  } catch {
    // The app will start as always.
  }
}

/** For a web page that takes the app's place: on the way back the app opens the same pages. */
export const keepPlaceOnLeaving = () =>
  window.addEventListener('pagehide', () => keepPlace(), { once: true, signal: AbortSignal.timeout(LEAVING_MS) })

/** The pages that were open before the app started anew, from the bottom up, unless somebody has come for something else. */
export function pagesToReopen(): StartPage[] | undefined {
  try {
    const restart: Restart | null = JSON.parse(sessionStorage.getItem(RESTART) ?? 'null', readDate)
    sessionStorage.removeItem(RESTART)
    leftBuild = restart?.build
    if (!restart?.pages.length || restart.login !== ownLogin() || hasSharedCode()) return undefined
    if (Date.now() - restart.leftAt > KEPT_FOR_MS) return undefined
    mainShell.pageIndex = restart.pageIndex
    return restart.pages
  } catch {
    return undefined
  }
}
