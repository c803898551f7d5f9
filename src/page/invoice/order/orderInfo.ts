import { openOrder } from '@/app/jump/openOrder'
import { productOf } from '@/booking/order/products'
import type { InvoiceOrderData } from '@/service/api/invoice'

/** An unknown product has no page. */
export function orderInfo({ product_type: type, order_id, product_id }: InvoiceOrderData): void {
  if (productOf(type)) void openOrder({ type, order_id: order_id ?? '', product_id, tag: 'invoice' })
}
