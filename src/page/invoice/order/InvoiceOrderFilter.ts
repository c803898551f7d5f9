import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { InvoiceOrderQuery } from '@/service/api/invoice'
import type { ProductType } from '@/service/model/kinds'
import DateSheet from '@/ui/sheet/DateSheet.vue'
import { toggled } from '@/util/list'

/** What is chosen in the filter's drawer. It stays chosen, however the drawer is closed. */
export class InvoiceOrderFilter extends Reactive {
  startTime = ''
  endTime = ''
  /** In the order in which the user chose them. */
  productTypes: ProductType[] = []

  get query(): InvoiceOrderQuery {
    return { product_type: this.productTypes, start_time: this.startTime, end_time: this.endTime }
  }

  toggle(type: ProductType): void {
    this.productTypes = toggled(this.productTypes, type)
  }

  async pickTime(end: 'startTime' | 'endTime', title: string): Promise<void> {
    this[end] = (await navigator.sheet(DateSheet, { title, chosen: this[end] })) ?? this[end]
  }

  reset(): void {
    this.startTime = ''
    this.endTime = ''
    this.productTypes = []
  }
}
