import { PromotionType } from '../../src/service/kinds.ts'
import { refuse } from '../base/endpoint.ts'
import type { Action, Desk } from '../base/operator.ts'
import { accounts } from '../base/people.ts'
import { DAY, hasPassed, moment } from '../base/time.ts'
import type { Activity, Offer, Period } from '../seed/promotion/plan.ts'
import { groupNumbers, isFull, membersOf, placeOf, seat } from './groups.ts'
import { activities, combos, stockLeft } from './offers.ts'
import { wareOf } from './wares.ts'

/** So long a promotion runs that is started again, and so much longer its full groups can order. */
const ENCORE = 3 * DAY

/** The seeded accounts that fill groups: all who write, but the first. */
const EXTRAS = Array.from({ length: 13 }, (_, place) => place + 2)

function stateOf({ start_time, end_time }: Period, change: (period: Partial<Period>) => void) {
  const state = (name: string, actions: Record<string, Action>) => ({ name, actions })
  if (hasPassed(end_time)) return state('已结束', { 重新开始: () => change({ end_time: moment(ENCORE) }) })
  if (hasPassed(start_time)) return state('进行中', { 立即结束: () => change({ end_time: moment() }) })
  return state('未开始', { 立即开始: () => change({ start_time: moment() }) })
}

function rowOf(offer: Offer, kind: string, left: number | string, change: (period: Partial<Period>) => void) {
  const { name, actions } = stateOf(offer, change)
  return {
    id: `${kind}${offer.id}`,
    cells: [`${kind} ${offer.id}`, wareOf(offer).name, offer.end_time, left, name],
    actions,
  }
}

function changePeriod(activity: Activity, period: Partial<Period>): void {
  const { end_time, order_end_time } = activities.change(activity, period)
  if (order_end_time && order_end_time < end_time) activities.change(activity, { order_end_time: moment(2 * ENCORE) })
}

const offersDesk: Desk = {
  title: '优惠活动',
  columns: ['活动', '产品', '结束时间', '剩余', '状态'],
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

const groupsDesk: Desk = {
  title: '拼团',
  columns: ['产品', '团', '成员', '人数'],
  rows: () =>
    activities.list({ activity_type: PromotionType.groupBuy }).flatMap((activity) =>
      groupNumbers(activity).flatMap((index) => {
        const names = membersOf(activity, index).map(({ user_id }) => accounts.find(user_id)?.nickname)
        if (!names.length || isFull(activity, index) || hasPassed(activity.end_time)) return []
        return {
          id: `${activity.id}-${index}`,
          cells: [wareOf(activity).name, `${index}团`, names.join('、'), `${names.length}/${activity.join_num}`],
          actions: { 补满: () => fill(activity, index) },
        }
      }),
    ),
}

export const desks = [offersDesk, groupsDesk]
