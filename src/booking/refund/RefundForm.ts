import { succeeds } from '@/app/feedback/succeeds'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { Attachments } from '@/component/upload/Attachments'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { RefundReason, RefundRequest, StoredRefund } from '@/service/api/order'
import type { BaseModel } from '@/service/model/BaseModel'
import { readTextList } from '@/util/json'
import { isPhoneNumber } from '@/util/text'
import ReasonSheet from './ReasonSheet.vue'

type Send = (filled: Omit<RefundRequest, 'order_id'>) => Promise<BaseModel<unknown>>

/** What somebody fills in to get their money back. Once it is accepted, its page closes. */
export class RefundForm extends Reactive {
  phone = ''
  caption = ''
  readonly evidence = new Attachments({ uploadsAtOnce: true })

  /** What comes back, where the form says it. */
  protected shownFee: string | undefined
  private reasons: readonly RefundReason[] = []
  private reasonIndex = 0
  private requestId: number | undefined

  readonly submit = action(async () => {
    const { phone, caption, reason, shownFee: shown_fee } = this
    if (!phone) return ToastUtil.showToast('请输入手机号')
    if (!isPhoneNumber(phone)) return ToastUtil.showToast('请输入正确的手机号')
    if (!reason) return ToastUtil.showToast('请选择退款原因')
    const assets = await this.evidence.upload()
    if (!assets || !this.entry.isOpen) return

    const request = this.send({ id: this.requestId, refund_id: reason.id, phone, caption, assets, shown_fee })
    if (!(await succeeds(request, '提交失败', '提交成功'))) return
    this.entry.close()
  })

  constructor(
    private readonly entry: Entry<unknown, undefined>,
    private readonly send: Send,
  ) {
    super()
  }

  get reason(): RefundReason | undefined {
    return this.reasons[this.reasonIndex]
  }

  /** With a stored request, what is sent is a change of that one. Read again, it leaves what has been typed. */
  fill(reasons: readonly RefundReason[], stored?: StoredRefund): void {
    this.reasons = reasons
    if (!stored || this.requestId) return
    this.requestId = stored.id ?? undefined
    this.reasonIndex = Math.max(
      0,
      reasons.findLastIndex(({ id }) => id === stored.refund_id),
    )
    this.phone = stored.other_info?.phone ?? ''
    this.caption = stored.caption ?? ''
    this.evidence.fill(readTextList(stored.assets ?? '[]') ?? [])
  }

  chooseReason(): void {
    void navigator.sheet(ReasonSheet, {
      reasons: this.reasons.map(({ reason }) => reason),
      chosen: this.reasonIndex,
      onChoose: (place) => {
        this.reasonIndex = place
      },
    })
  }
}
