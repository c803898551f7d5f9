import type { DatePrice } from '../../../src/service/api/common.ts'
import type { FixedEnd, RideOption } from '../../../src/service/api/ride.ts'
import { ProductType, TransferWay } from '../../../src/service/model/kinds.ts'
import { PRICE_DAYS } from '../../../src/service/model/shared.ts'
import { NOT_QUOTED } from '../../../src/util/money.ts'
import { addDays, DateUtil, weekdayName } from '../../../src/util/time.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { seededRandom } from '../../base/seededRandom.ts'
import { collection } from '../../base/store.ts'
import { isPeakDay } from '../../base/time.ts'
import { ferries, OFF_LINE_FERRY } from './seed/ferries.ts'
import type { Ride, RideType } from './seed/plan.ts'
import { FROM_PIER, PICK_UP, transfers } from './seed/transfers.ts'

/** One combination of a ride's options. */
export interface Line {
  readonly id: number
  readonly ride: Ride
  /** The ids of its options, like "12_7_0". */
  readonly key: string
  /** Their names. */
  readonly title: string
  /** What it costs beyond the ride's lowest price. */
  readonly extra: number
  /** Transfers only. */
  readonly fixedEnd?: { readonly type: TransferWay; readonly address: string }
}

export type Day = Whole<DatePrice> & { id: number }

const WEEKEND_SHARE = 0.12

export const rides = [...transfers, ...ferries]

const offLine = collection<{ id: number; ride_id: number }>('ridesOffLine', () => [{ id: 1, ride_id: OFF_LINE_FERRY }])

export const ridesOnSale = (type?: RideType): Ride[] =>
  rides.filter((ride) => (!type || ride.type === type) && !offLine.first({ ride_id: ride.id }))

export const rideOnSale = (id: number, type?: RideType): Ride | undefined =>
  ridesOnSale(type).find((ride) => ride.id === id)

export const findRide = (id: number, type?: RideType): Ride => rideOnSale(id, type) ?? refuse('该产品已下架')

/** What the operator adds to the supplier's prices. The ride's own price includes it. */
export const markupOf = ({ id, price }: Ride): number => (id % 2 ? ((price ?? 0) < 200 ? 10 : 30) : 0)

export const lowestPriceOf = (ride: Ride): number => (ride.price ? ride.price - markupOf(ride) : NOT_QUOTED)

export const totalSalesOf = ({ id, price }: Ride): number => (price ? 900 + seededRandom(id, 'sold', 5200) : 0)

export const optionsOf = ({ groups }: Ride): (Whole<RideOption> & { extra: number })[][] =>
  groups.map((options, group) => options.map(([name, extra], place) => ({ id: group * 10 + place + 11, name, extra })))

/** The end that the line fixes, or nothing. */
export const fixedEndOf = ({ fixedEnd }: Line): Whole<FixedEnd> => fixedEnd ?? { type: null, address: null }

const wayOf = (optionNames: string[]) =>
  optionNames.includes(PICK_UP) || optionNames.includes(FROM_PIER) ? TransferWay.pickUp : TransferWay.dropOff

export function linesOf(ride: Ride): Line[] {
  const [first = [], second = [], third = []] = optionsOf(ride)
  const orNone = (options: typeof first) => (options.length ? options : [{ id: 0, name: '', extra: 0 }])
  return orNone(first)
    .flatMap((one) => orNone(second).flatMap((two) => orNone(third).map((three) => [one, two, three])))
    .map((options) => ({ options, names: options.flatMap(({ name }) => name || []) }))
    .filter(({ names }) => !ride.clash?.every((name) => names.includes(name)))
    .map(({ options, names }, place) => ({
      id: ride.id * 100 + place + 1,
      ride,
      key: options.map(({ id }) => id).join('_'),
      title: names.join('，'),
      extra: options.reduce((sum, { extra }) => sum + extra, 0),
      ...(ride.terminal && { fixedEnd: { type: wayOf(names), address: ride.terminal } }),
    }))
}

export const findLine = (id: number, type?: RideType): Line =>
  ridesOnSale(type)
    .flatMap(linesOf)
    .find((line) => line.id === id) ?? refuse('该套餐已下架')

/** The line of that id, which must be one of that ride's. */
export const lineOf = (ride: Ride, id: number): Line =>
  linesOf(ride).find((line) => line.id === id) ?? refuse('该产品没有这个套餐')

/** A year from tomorrow on. A day's price and id follow from its date, and never change. */
export function daysOf({ id, ride, extra }: Line, count = PRICE_DAYS): Day[] {
  const markup = markupOf(ride)
  return Array.from({ length: count }, (_, step) => addDays(new Date(), step + 1)).map((day) => {
    const date = DateUtil.formatYYMMDD(day)
    const usual = (ride.price ?? 0) + extra
    const surcharge = isPeakDay(day) ? Math.round(usual * WEEKEND_SHARE) : 0
    // The dearer lines depend on other suppliers, who haven't named a price for every day.
    const isQuoted = ride.price && !(extra > 0 && day.getDate() % 13 === 0)
    const price = isQuoted ? usual + surcharge - markup : NOT_QUOTED
    const dayId = Number(id + date.replaceAll('-', '').slice(2))
    return { id: dayId, date, week: weekdayName(date), price, children_price: price, markup }
  })
}

export const staffTable: StaffTable = {
  title: '船票和接送机',
  columns: ['编号', '类别', '名称', '状态'],
  rows: () =>
    rides.map(({ id, type, name }) => {
      const taken = offLine.first({ ride_id: id })
      return {
        id,
        cells: [id, type === ProductType.ferry ? '船票' : '接送机', name, taken ? '已下架' : '在售'],
        actions: { [taken ? '上架' : '下架']: () => (taken ? offLine.remove(taken) : offLine.add({ ride_id: id })) },
      }
    }),
}
