import { shallowRef } from 'vue'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'

export const CUSTOM_ORDERS_TAB = 1

const HOME = '/home/jp/custom_travel/customTravelHome'

/** Turns when the open home of custom trips is to show its orders. */
export const customOrdersWanted = shallowRef(0)

/** Leads from a page to the list of custom trips: back to an open one, else in that page's place. */
export function toCustomOrders(from: Entry): void {
  if (!from.isOpen) return
  if (navigator.backTo(HOME)) customOrdersWanted.value++
  else void from.replace(HOME, CUSTOM_ORDERS_TAB)
}
