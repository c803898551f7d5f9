import { ONE_ADULT } from '@/app/place/HotelStay'
import { Controller } from '@/navigation/controller'
import { checkAges } from '../guest-count/guestCount'

export class RoomGuestsFormController extends Controller<'/home/interSelectRoom'> {
  readonly maxPeople = this.entry.argument.maxPeople
  readonly maxRoom = this.entry.argument.maxRoom
  /** Copies, so that the order form keeps its rooms until the user confirms the new ones. */
  roomList = this.entry.argument.roomList.map(({ id, people }) => ({ id, people }))

  /** A new room never takes the id, and with it the names, of one that was deleted. */
  private lastId = Math.max(...this.roomList.map(({ id }) => id))

  addRoom(): void {
    this.roomList.push({ id: ++this.lastId, people: ONE_ADULT })
  }

  deleteRoom(index: number): void {
    this.roomList.splice(index, 1)
  }

  confirm(): void {
    if (checkAges(...this.roomList.map(({ people }) => people))) this.entry.close(this.roomList)
  }
}
