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
 * A browser can neither see nor call other apps, so none is installed unless the setting simulates it: "all", or names
 * with commas between them. What is stored on the phone takes the place of what the build was given.
 */
export function isInstalled(app: OutsideApp): boolean {
  const setting = preferences.getText('outsideApps') ?? String(import.meta.env.VITE_OUTSIDE_APPS ?? '')
  return setting.split(',').some((name) => [app, 'all'].includes(name.trim()))
}

/** Lets the person answer a request, in words that they read, in an installed app. */
export async function handOver(app: OutsideApp, request: string): Promise<Outcome> {
  return (await standIn?.(app, request)) ?? 'cancelled'
}
