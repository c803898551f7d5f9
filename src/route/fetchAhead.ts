import type { PageName } from '@/navigation/pages'
import { savesData, whenIdle } from '@/platform/idle'
import { routes } from './routes'

/** Where most travellers go from the home page, the likeliest first. Each brings its feature's other pages along. */
const MAIN_ROAD: readonly PageName[] = [
  '/packageInfo',
  '/login',
  '/search',
  '/reserve/orderList',
  '/destInfo',
  '/home/hotel',
  '/strategy/strategyInfo',
  '/msg',
]

/** Brings the code of the main road while the app has nothing else to do, so that its pages open at once. */
export async function fetchAhead(): Promise<void> {
  if (savesData()) return
  for (const name of MAIN_ROAD) {
    await whenIdle()
    // A page that doesn't arrive now is asked for again when it is opened.
    await routes[name].load().catch(() => {})
  }
}
