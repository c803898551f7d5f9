import { navigator } from '@/navigation/Navigator'
import { ProductType } from '@/service/model/kinds'
import type { Records } from '../feedback/tellFailure'

/** The tab of the orders that wait to be paid. */
const UNPAID = 1

/** Orders of goods stand in a list of their own. */
export const unpaidOrders = (type: ProductType): Records => ({
  name: '待付款的订单',
  open: () =>
    type === ProductType.goods
      ? navigator.open('/home/shop/goodsOrderMain')
      : navigator.open('/reserve/orderList', UNPAID),
})
