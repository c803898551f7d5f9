import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { eventBus } from '../state/eventBus'

/** Leads from a page to the list of orders: back to an open one, which then shows them all, else in that page's place. */
export function toOrderList(from: Entry): void {
  if (navigator.backTo('/reserve/orderList')) eventBus.fire('ShowAllOrders')
  else void from.replace('/reserve/orderList')
}
