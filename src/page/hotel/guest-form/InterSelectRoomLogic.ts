import { askBeforeLeaving } from '@/app/feedback/askBeforeLeaving'
import { pointOut } from '@/app/feedback/pointOut'
import { ONE_ADULT } from '@/app/place/HotelStay'
import { Controller } from '@/navigation/controller'
import { isAlike } from '@/util/record'
import { checkAges, crowdingOf } from '../guests/guests'

export class InterSelectRoomLogic extends Controller<'/home/interSelectRoom'> {
  readonly maxPeople = this.entry.argument.maxPeople
  readonly maxRoom = this.entry.argument.maxRoom
  /** Copies: nothing counts before it is confirmed. */
  roomList = this.entry.argument.roomList.map(({ id, people }) => ({ id, people }))

  /** A new room never takes the id, and with it the names, of one that was deleted. */
  private lastId = Math.max(...this.roomList.map(({ id }) => id))

  override onInit() {
    const before = this.roomList.map((room) => ({ ...room }))
    askBeforeLeaving(this.entry, '间数及人数尚未保存，确认放弃？', () => !isAlike(this.roomList, before))
  }

  addRoom(): void {
    this.roomList.push({ id: ++this.lastId, people: ONE_ADULT })
  }

  deleteRoom(index: number): void {
    this.roomList.splice(index, 1)
  }

  confirm(): void {
    if (!checkAges(...this.roomList.map(({ people }) => people))) return
    const refusal = crowdingOf(this.roomList, this.maxPeople)
    if (refusal) pointOut(refusal)
    else this.entry.close(this.roomList)
  }
}
