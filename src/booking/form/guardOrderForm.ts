import { askBeforeLeaving } from '@/app/feedback/askBeforeLeaving'
import type { Entry } from '@/navigation/Entry'

/**
 * Makes a page an order form: the payment page takes its place, and no restart of the app opens it again. Every way back asks
 * first if people would lose what they have filled in.
 */
export function guardOrderForm(entry: Entry, isFilledIn?: () => boolean): void {
  entry.isOrderForm = true
  askBeforeLeaving(entry, '订单尚未提交,确认放弃？', isFilledIn)
}
