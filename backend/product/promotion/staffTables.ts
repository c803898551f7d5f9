import { PromotionType } from '../../../src/service/model/kinds.ts'
import { refuse } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { personOf } from '../../base/people.ts'
import { PERIOD_COLUMNS, type Period, periodActions, periodCells, RERUN_MS } from '../../base/period.ts'
import { hasPassed, moment } from '../../base/time.ts'
import { groupNumbers, isFull, membersOf, placeOf, seat } from './groups.ts'
import { activities, combos, stockLeft } from './offers.ts'
import type { Activity, Offer } from './seed/plan.ts'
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
function changePeriod(activity: Activity, period: Partial<Period>): void {
  const { end_time, order_end_time } = activities.change(activity, period)
  if (order_end_time && order_end_time < end_time) activities.change(activity, { order_end_time: moment(2 * RERUN_MS) })
}

const offersTable: StaffTable = {
  title: '优惠活动',
  columns: ['活动', '产品', '剩余', ...PERIOD_COLUMNS],
  rows: () => [
    ...activities.list().map((activity) => {
      const kind = activity.activity_type === PromotionType.groupBuy ? '团购' : '秒杀'
      return rowOf(activity, kind, stockLeft(activity), (period) => changePeriod(activity, period))
    }),
    ...combos.list().map((combo) => rowOf(combo, '折扣', '不限', (period) => combos.change(combo, period))),
  ],
}

function fill(activity: Activity, index: number): void {
  while (!isFull(activity, index)) {
    seat(activity, index, EXTRAS.find((id) => !placeOf(activity, { id })) ?? refuse('没有更多可以入团的账号了'))
  }
}

const groupsTable: StaffTable = {
  title: '拼团',
  columns: ['产品', '团', '成员', '人数'],
  rows: () =>
    activities.list({ activity_type: PromotionType.groupBuy }).flatMap((activity) =>
      groupNumbers(activity).flatMap((index) => {
        const names = membersOf(activity, index).map(({ user_id }) => personOf(user_id).nickname)
        if (!names.length || isFull(activity, index) || hasPassed(activity.end_time)) return []
        return {
          id: `${activity.id}-${index}`,
          cells: [wareOf(activity).name, `${index}团`, names.join('、'), `${names.length}/${activity.join_num}`],
          actions: { 补满: () => fill(activity, index) },
        }
      }),
    ),
}

export const staffTables = [offersTable, groupsTable]
