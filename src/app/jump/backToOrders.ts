import { shallowRef } from 'vue'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { CUSTOM_ORDERS_TAB } from '@/service/api/custom-trip'
import { ProductType } from '@/service/model/kinds'

const ORDERS = '/reserve/orderList'
const CUSTOM_HOME = '/home/jp/custom_travel/customTravelHome'

/** The open lists of orders watch these. When one changes, its list leaves its filter and shows all orders. */
export const allOrdersWanted = shallowRef(0)
export const customOrdersWanted = shallowRef(0)

/** Goes back to the open list of orders, which then shows them all. If none is open, a list takes the place of `from`. */
export function backToOrders(from: Entry, type?: ProductType): void {
  const isCustom = type === ProductType.customTrip
  if (!from.isOpen) return
  if (navigator.backTo(isCustom ? CUSTOM_HOME : ORDERS)) (isCustom ? customOrdersWanted : allOrdersWanted).value++
  else void (isCustom ? from.replace(CUSTOM_HOME, CUSTOM_ORDERS_TAB) : from.replace(ORDERS))
}
