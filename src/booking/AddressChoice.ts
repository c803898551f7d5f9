import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { DeliveryAddress } from '@/service/api/address'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { latest } from '@/util/async/latest'
import { isDefault } from './address'

interface Options {
  /** It is the default address until another is chosen. */
  readonly startsWithDefault?: boolean
  /** A tap on a row of the book chooses it, without "确定". */
  readonly byTap?: boolean
}

/** Where a parcel goes: to the address that was last chosen in the book. */
export class AddressChoice extends Reactive {
  address: DeliveryAddress | undefined
  /** The id of the address that is on its way to the card. Until it is there, the card may show a wrong one. */
  private awaitedId: number | undefined
  private readonly newest = latest()

  constructor(private readonly options: Options) {
    super()
    if (options.startsWithDefault) void this.takeFromBook(isDefault)
  }

  get isChanging(): boolean {
    return this.awaitedId !== undefined
  }

  async choose(): Promise<void> {
    const mode = this.options.byTap ? { returnRecord: true } : { selectMode: true }
    const chosen = await navigator.open('/PointsDeliveryAddress', mode)
    const id = chosen?.id ?? this.awaitedId ?? this.address?.id
    if (id === undefined) return
    this.awaitedId = id
    // Without a choice, the address on the card may still have been changed or deleted there.
    await (chosen ? this.takeChosen(id) : this.takeFromBook((address) => address.id === id))
  }

  private async takeChosen(id: number): Promise<void> {
    const answer = await this.ask(() => MainService.getAddressDetails({ id }))
    if (answer?.code === SUCCESS && answer.data) this.address = answer.data
    else if (answer) ToastUtil.showToast('获取地址失败')
  }

  private async takeFromBook(isWanted: (address: DeliveryAddress) => boolean): Promise<void> {
    const answer = await this.ask(MainService.getDeliveryAddressList)
    if (answer?.code === SUCCESS) this.address = answer.data?.result?.find(isWanted)
  }

  /** Nothing where another request has been made since. */
  private async ask<Answer>(request: () => Promise<Answer>): Promise<Answer | undefined> {
    const answer = await this.newest(request)
    if (answer) this.awaitedId = undefined
    return answer
  }
}
