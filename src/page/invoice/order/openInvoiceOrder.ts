import { openOrder } from '@/app/jump/openOrder'
import { productOf } from '@/booking/order/products'
import type { InvoiceOrderData } from '@/service/api/invoice'

/** Opens the order's page. Products that this app doesn't know have none. */
export function openInvoiceOrder({ product_type: type, order_id, product_id }: InvoiceOrderData): void {
  if (productOf(type)) void openOrder({ type, order_id: order_id ?? '', product_id, tag: 'invoice' })
}
