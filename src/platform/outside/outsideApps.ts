import { preferences } from '../storage/preferences'
import type { outsideAppNames } from './outsideAppNames'

export type OutsideApp = keyof typeof outsideAppNames

/** What the person did in the other app. */
export type Outcome = 'agreed' | 'cancelled' | 'refused'

/** Shows a request in the other app's stead; returns nothing when it was left without a choice. */
type StandIn = (app: OutsideApp, request: string) => Promise<Outcome | undefined>

let standIn: StandIn | undefined

/** `main.ts` hands over the sheet that stands for the other apps. */
export function simulateAppsWith(show: StandIn): void {
  standIn = show
}

/**
 * A browser can neither see nor call other apps, so none counts as installed unless `VITE_OUTSIDE_APPS` simulates it. That
 * is "all", or names with commas between them. A value that is stored on the phone, as by tests, comes first.
 */
export function isInstalled(app: OutsideApp): boolean {
  const setting = preferences.getText('outsideApps') ?? String(import.meta.env.VITE_OUTSIDE_APPS ?? '')
  return setting.split(',').some((name) => [app, 'all'].includes(name.trim()))
}

/** Shows the user a request in another app, which must be installed, and returns their answer. */
export async function handOver(app: OutsideApp, request: string): Promise<Outcome> {
  return (await standIn?.(app, request)) ?? 'cancelled'
}
