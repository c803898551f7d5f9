import { navigator } from '@/navigation/Navigator'
import type { Records } from '../feedback/tellFailure'

/** The tab of the orders that wait to be paid. */
const UNPAID = 1

export const unpaidOrders: Records = {
  name: '待付款的订单',
  open: () => navigator.open('/reserve/orderList', UNPAID),
}
