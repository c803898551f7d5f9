import { routes } from './routes'

const whenIdle = globalThis.requestIdleCallback ?? ((task: () => void) => setTimeout(task, 200))

/** Brings the code of all pages while the app has nothing else to do, so that each opens at once. */
export function fetchAhead(): void {
  const waiting = Object.values(routes).filter((route) => !route.ready && !route.rare)
  const next = () => {
    const route = waiting.shift()
    // A page that doesn't arrive now is asked for again when it is opened.
    route
      ?.load()
      .catch(() => {})
      .finally(() => whenIdle(next))
  }
  whenIdle(next)
}
