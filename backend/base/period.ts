import { refuse } from './endpoint.ts'
import type { Action } from './operator.ts'
import { refuseChanged } from './shown.ts'
import { DAY, dayIn, hasPassed, moment } from './time.ts'

/** When a promotion or a campaign runs. */
export interface Period {
  readonly start_time: string
  readonly end_time: string
}

/** When the staff start a promotion or a campaign again after its end, it runs for this time. */
export const RERUN_MS = 3 * DAY

export function stateOf({ start_time, end_time }: Period): '未开始' | '进行中' | '已结束' {
  if (hasPassed(end_time)) return '已结束'
  return hasPassed(start_time) ? '进行中' : '未开始'
}

export function mustBeRunning({ start_time, end_time }: Period): void {
  if (!hasPassed(start_time)) refuse('活动暂未开始，敬请关注')
  if (hasPassed(end_time)) refuseChanged('活动已结束')
}

export const PERIOD_COLUMNS = ['开始', '结束', '状态']

export const periodCells = (period: Period) => [period.start_time, period.end_time, stateOf(period)]

/** The staff end what runs and start what doesn't. */
export function periodActions(period: Period, change: (period: Partial<Period>) => unknown): Record<string, Action> {
  if (hasPassed(period.end_time)) return { 重新开始: () => change({ end_time: moment(RERUN_MS) }) }
  if (hasPassed(period.start_time)) return { 立即结束: () => change({ end_time: moment() }) }
  return { 立即开始: () => change({ start_time: moment() }) }
}

/** From the first day's morning to the last day's night, counted from today. */
export const fromDayToDay = (first: number, last: number): Period => ({
  start_time: `${dayIn(first)} 10:00:00`,
  end_time: `${dayIn(last)} 23:59:59`,
})
