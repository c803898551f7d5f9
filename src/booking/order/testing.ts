import type { OrderRecord } from '@/service/api/order'
import { ProductType } from '@/service/model/kinds'

/** For tests: a tour that is paid and confirmed, unless told otherwise. */
export const anOrder = (values: Partial<OrderRecord> = {}): OrderRecord => ({
  id: 1,
  order_id: 'A1',
  product_type: ProductType.tour,
  status: 2,
  package_status: 13,
  refund_status: 0,
  amount: '300.00',
  realAmount: '300.00',
  created_at: '2024-05-01 09:00:00',
  ...values,
})
