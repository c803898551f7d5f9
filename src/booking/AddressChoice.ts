import { ToastUtil } from '@/app/feedback/ToastUtil'
import { renewInView } from '@/app/state/Loader'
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

/** Where a parcel goes: to the address that was last chosen in the book, as it stands there now. */
export class AddressChoice extends Reactive {
  address: DeliveryAddress | undefined
  /** The chosen address is on its way to the card, which may still show another. */
  isChanging = false
  private chosenId: number | undefined
  private readonly newest = latest()

  constructor(private readonly options: Options) {
    super()
    renewInView(this.renew)
  }

  async choose(): Promise<void> {
    const mode = this.options.byTap ? { returnRecord: true } : { selectMode: true }
    const id = (await navigator.open('/PointsDeliveryAddress', mode))?.id
    if (id === undefined) return
    this.isChanging = true
    const answer = await this.newest(() => MainService.getAddressDetails({ id }))
    if (!answer) return
    this.isChanging = false
    if (answer.code !== SUCCESS || !answer.data) return ToastUtil.showToast('获取地址失败')
    this.chosenId = id
    this.address = answer.data
  }

  /** Returns whether the card shows what is in the book. */
  private async renew(): Promise<boolean> {
    const { chosenId, isChanging, options } = this
    if (isChanging || (chosenId === undefined && !options.startsWithDefault)) return true
    const answer = await this.newest(MainService.getDeliveryAddressList)
    if (answer?.code !== SUCCESS) return !answer
    this.address = answer.data?.result?.find((one) => (chosenId === undefined ? isDefault(one) : one.id === chosenId))
    return true
  }
}
