import { PromotionType } from '../../../src/service/model/kinds.ts'
import { refuse } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { personOf } from '../../base/people.ts'
import { PERIOD_COLUMNS, type Period, periodActions, periodCells, RERUN_MS } from '../../base/period.ts'
import { hasPassed, moment } from '../../base/time.ts'
import { groupNumbers, isFull, membersOf, placeOf, seat } from './groups.ts'
import { combos, deals, stockLeft } from './offers.ts'
import type { Deal, Offer } from './seed/plan.ts'
import { wareOf } from './wares.ts'

/** The accounts with which the staff can fill up a group: seeded ones, but not the first, with which people log in. */
const EXTRAS = Array.from({ length: 13 }, (_, place) => place + 2)

function rowOf(offer: Offer, kind: string, left: number | string, change: (period: Partial<Period>) => void) {
  return {
    id: `${kind}${offer.id}`,
    cells: [`${kind} ${offer.id}`, wareOf(offer).name, left, ...periodCells(offer)],
    actions: periodActions(offer, change),
  }
}

/** If the staff start a group buy again, its full groups have time to order after the new end. */
function changePeriod(deal: Deal, period: Partial<Period>): void {
  const { end_time, order_end_time } = deals.change(deal, period)
  if (order_end_time && order_end_time < end_time) deals.change(deal, { order_end_time: moment(2 * RERUN_MS) })
}

const offersTable: StaffTable = {
  title: '优惠活动',
  columns: ['活动', '产品', '剩余', ...PERIOD_COLUMNS],
  rows: () => [
    ...deals.list().map((deal) => {
      const kind = deal.activity_type === PromotionType.groupBuy ? '团购' : '秒杀'
      return rowOf(deal, kind, stockLeft(deal), (period) => changePeriod(deal, period))
    }),
    ...combos.list().map((combo) => rowOf(combo, '折扣', '不限', (period) => combos.change(combo, period))),
  ],
}

function fill(deal: Deal, index: number): void {
  while (!isFull(deal, index)) {
    seat(deal, index, EXTRAS.find((id) => !placeOf(deal, { id })) ?? refuse('没有更多可以入团的账号了'))
  }
}

const groupsTable: StaffTable = {
  title: '拼团',
  columns: ['产品', '团', '成员', '人数'],
  rows: () =>
    deals.list({ activity_type: PromotionType.groupBuy }).flatMap((deal) =>
      groupNumbers(deal).flatMap((index) => {
        const names = membersOf(deal, index).map(({ user_id }) => personOf(user_id).nickname)
        if (!names.length || isFull(deal, index) || hasPassed(deal.end_time)) return []
        return {
          id: `${deal.id}-${index}`,
          cells: [wareOf(deal).name, `${index}团`, names.join('、'), `${names.length}/${deal.join_num}`],
          actions: { 补满: () => fill(deal, index) },
        }
      }),
    ),
}

export const staffTables = [offersTable, groupsTable]
