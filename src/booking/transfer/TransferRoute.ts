import { Reactive } from '@/navigation/Reactive'
import type { RideEnd } from '@/service/api/common'
import type { FixedEnd } from '@/service/api/ride'
import { TransferWay } from '@/service/model/kinds'

/** Where a car fetches somebody and takes them, and their flight; shown by `TransferRouteCard`. */
export class TransferRoute extends Reactive {
  /** The transfer begins at a fixed place, such as the airport. Otherwise it ends at one. */
  isPickUp = false
  /** Whether the product's line names the fixed place, so that nobody can type it. True as long as no line has loaded. */
  isFixed = true
  start = ''
  end = ''
  flight = ''

  /** Start and end as orders send them, each with the flight. */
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

  /** Takes over the place that the line names, whatever was typed there. If it names none, the user types both. */
  fix({ type, address }: FixedEnd): void {
    this.isPickUp = type === TransferWay.pickUp
    this.isFixed = !!address
    if (address) this[this.isPickUp ? 'start' : 'end'] = address
  }

  type(field: 'start' | 'end' | 'flight', text: string): void {
    this[field] = text
  }
}
