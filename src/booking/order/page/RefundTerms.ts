import { Loader } from '@/app/state/Loader'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { OrderKey, OrderRecord } from '@/service/api/order'
import * as MainService from '@/service/MainService'
import PolicySheet from '../sheet/PolicySheet.vue'

/** The rule by which an order would be refunded now. */
export class RefundTerms extends Reactive {
  readonly quote = new Loader(() => MainService.preRefund(this.key))

  constructor(private readonly key: OrderKey) {
    super()
  }

  /** The rule's title; "查看" while it isn't known. */
  titleFor({ rule_explain }: OrderRecord): string {
    const ruleId = this.quote.data?.refund_rule_id
    if (ruleId === undefined) return '查看'
    return rule_explain?.findLast(({ id }) => id === ruleId)?.title ?? '不可退改'
  }

  show({ rule_explain }: OrderRecord): void {
    void navigator.sheet(PolicySheet, { rules: rule_explain ?? [], ruleId: () => this.quote.data?.refund_rule_id })
  }
}
