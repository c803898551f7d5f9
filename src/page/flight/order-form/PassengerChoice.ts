import { watch } from 'vue'
import { succeeds } from '@/app/feedback/succeeds'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Loader } from '@/app/state/Loader'
import { tellDeleted } from '@/booking/form/TravellerChoice'
import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { FlightPassenger } from '@/service/api/flight'
import * as MainService from '@/service/MainService'
import { paperOf } from '@/service/model/shared'
import { cardNameOf, documentToBook, type Ends } from '@/util/flight/flightDocument'
import { isAdult, partyOf } from '@/util/flight/flightFare'
import { PLENTY_OF_SEATS } from '../piece/trip'

export const ageName = (passenger: FlightPassenger) => (isAdult(passenger) ? '成人' : '儿童')
export const cardName = ({ cardType, card_from }: FlightPassenger) =>
  cardNameOf(cardType) ?? (card_from === 1 ? '身份证' : '护照')

/**
 * For groups of more than nine, if nine or more seats are left. Many would book the adults first, and then be refused an order
 * of children alone: so it also says that each order needs an adult.
 */
export const OTHERS_ORDER_APART = `每单最多${PLENTY_OF_SEATS}人且须有成人，其余请另外下单`

/** Who flies, out of the account's travellers; shown by `PassengerCard`. */
export class PassengerChoice extends Reactive {
  readonly all = new Loader(() => MainService.planeUsers())
  /** In the order in which they were chosen. */
  chosen: FlightPassenger[] = []

  constructor(
    private readonly trip: () => Ends,
    private readonly seats: () => number,
  ) {
    super()
    // Whenever the travellers are read again, the chosen ones get their newest documents. Whoever was deleted, or has
    // no document for the trip any more, is no longer chosen. Where the trip goes may become known only later than those
    // who were chosen before a restart.
    watch(
      () => [this.all.data, this.trip()] as const,
      ([data]) => {
        if (!data) return
        tellDeleted(this.chosen, data)
        this.chosen = this.ids.flatMap((chosen) => data.filter((one) => one.id === chosen && this.isBooked(one)))
      },
    )
  }

  /**
   * The back end lists a traveller once for each document. Here everybody stands once, if possible with the document
   * that the trip takes.
   */
  get listed(): FlightPassenger[] {
    const all = this.all.data ?? []
    const firsts = all.filter((one) => one === all.find(({ id }) => id === one.id))
    return firsts.map((first) => all.find((one) => one.id === first.id && this.isBooked(one)) ?? first)
  }

  get ids(): number[] {
    return this.chosen.map(({ id }) => id)
  }

  get papers(): string[] {
    return this.chosen.map(({ name, cardNum }) => paperOf(name, cardNum))
  }

  get party() {
    return partyOf(this.chosen)
  }

  has({ id, cardType }: FlightPassenger): boolean {
    return this.chosen.some((one) => one.id === id && one.cardType === cardType)
  }

  toggle(passenger: FlightPassenger): void {
    const others = this.chosen.filter(({ id }) => id !== passenger.id)
    if (this.has(passenger)) this.chosen = others
    else if (others.length >= this.seats())
      ToastUtil.showToast(this.seats() === PLENTY_OF_SEATS ? OTHERS_ORDER_APART : '超过了余票数量')
    else if (this.isBooked(passenger)) this.chosen = [...others, passenger]
    else this.refuse(passenger)
  }

  remove(passenger: FlightPassenger): void {
    this.chosen = this.chosen.filter(({ id }) => id !== passenger.id)
  }

  /**
   * Opens the form, for a new passenger if none is given. Somebody who was changed must be chosen again, as their
   * document may be another one now.
   */
  async edit(passenger?: FlightPassenger): Promise<void> {
    const hasChanged = await navigator.openForResult('/NewAddContact', passenger && { id: passenger.id })
    if (!passenger || !hasChanged) return
    this.remove(passenger)
    ToastUtil.showToast('此乘客信息已变更，请重新选择')
  }

  async delete({ id }: FlightPassenger): Promise<void> {
    if (this.ids.includes(id)) return ToastUtil.showToast('请先取消选中')
    if ((await ask({ content: '删除后不可恢复，确认删除该乘机人', confirm: '立即删除' })) !== 'confirm') return
    if (!(await succeeds(MainService.planeDelUser({ id }), '删除失败', { success: '删除成功' }))) return
    this.all.data = this.all.data?.filter((other) => other.id !== id)
    this.remove({ id })
  }

  /** Whether this is the document with which the traveller would be booked. */
  private isBooked({ id, cardType }: FlightPassenger): boolean {
    const own = this.all.data?.filter((one) => one.id === id) ?? []
    return documentToBook(own, this.trip())?.cardType === cardType
  }

  /** Says which document is missing, and opens the form in which it can be added. */
  private refuse({ id, cardType }: FlightPassenger): void {
    ToastUtil.showToast(cardType === 'PP' ? '购买国内机票只能使用身份证' : '购买国际机票只能使用护照')
    void navigator.open('/NewAddContact', { id })
  }
}
