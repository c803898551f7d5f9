import type { OrderRecord } from '@/service/api/order'
import { wasPaid } from '@/service/model/orderStage'

/** "￥99.50", with as many digits as the back end has sent. */
export const yuan = (amount: string | number | null | undefined): string => `￥${amount ?? ''}`

/** What is due, or what was paid. */
export const sumOf = (order: OrderRecord): string => yuan(wasPaid(order) ? order.realAmount : order.amount)
