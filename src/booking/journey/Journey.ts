import { Reactive } from '@/navigation/Reactive'
import type { RideEnd } from '@/service/api/common'
import type { FixedEnd } from '@/service/api/transport'
import { TransferWay } from '@/service/model/kinds'

/** Where a car fetches somebody and takes them, and their flight; shown by `JourneyCard`. */
export class Journey extends Reactive {
  /** The line fixes the start; otherwise the end. */
  isPickUp = false
  /** That end can't be typed: it is still to come, or the line has named it. */
  isFixed = true
  start = ''
  end = ''
  flight = ''

  /** As orders send it: the flight goes with both ends. */
  get ends(): { start_address: RideEnd; end_address: RideEnd } {
    return {
      start_address: { info: this.flight, address: this.start },
      end_address: { info: this.flight, address: this.end },
    }
  }

  /** The first thing that is missing. */
  get complaint(): string | undefined {
    if (!this.start) return '请输入起始地址'
    if (!this.flight) return '请输入航班信息'
    return this.end ? undefined : '请输入到达地址'
  }

  /** Takes over the end that the line fixes, whatever was typed there. One that it doesn't name is typed like the other. */
  fix({ type, address }: FixedEnd): void {
    this.isPickUp = type === TransferWay.pickUp
    this.isFixed = !!address
    if (address) this[this.isPickUp ? 'start' : 'end'] = address
  }

  type(field: 'start' | 'end' | 'flight', text: string): void {
    this[field] = text
  }
}
