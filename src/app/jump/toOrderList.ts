import { shallowRef } from 'vue'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'

/** Turns when the open list of orders is to show them all. */
export const allOrdersWanted = shallowRef(0)

/** Leads from a page to the list of orders: back to an open one, which then shows them all, else in that page's place. */
export function toOrderList(from: Entry): void {
  if (navigator.backTo('/reserve/orderList')) allOrdersWanted.value++
  else void from.replace('/reserve/orderList')
}
