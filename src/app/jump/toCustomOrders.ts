import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { eventBus } from '../state/eventBus'

export const CUSTOM_ORDERS_TAB = 1

const HOME = '/home/jp/custom_travel/customTravelHome'

/** Leads from a page to the list of custom trips: back to an open one, else in that page's place. */
export function toCustomOrders(from: Entry): void {
  if (!from.isOpen) return
  if (navigator.backTo(HOME)) eventBus.fire('ShowCustomOrders')
  else void from.replace(HOME, CUSTOM_ORDERS_TAB)
}
