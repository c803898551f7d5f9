/*
 * Works out whether a special is waiting, running or over from its two times, and derives the
 * staff's cells and buttons from the same times. The state is computed on each call and not
 * stored, so changing a time is enough to change it.
 */
import { refuse } from '../base/endpoint.ts'
import type { Action } from '../base/operator.ts'
import { DAY, hasPassed, moment } from '../base/time.ts'
import type { Period } from '../seed/special/period.ts'

/**
 * The end is tested first, so a period whose end has passed counts as over whatever its start
 * says.
 */
export function stateOf({ start_time, end_time }: Period): '未开始' | '进行中' | '已结束' {
  if (hasPassed(end_time)) return '已结束'
  return hasPassed(start_time) ? '进行中' : '未开始'
}

export function refuseUnlessRunning(special: Period): void {
  if (stateOf(special) !== '进行中') refuse(`活动${stateOf(special)}`)
}

export const PERIOD_COLUMNS = ['开始', '结束', '状态']

export const periodCells = (special: Period) => [special.start_time, special.end_time, stateOf(special)]

/** The staff end what runs and start what doesn't; one that has ended gets another week. */
export function periodActions(special: Period, change: (period: Partial<Period>) => unknown): Record<string, Action> {
  // Moves just the end, to seven days from now; the start stays as it was.
  if (hasPassed(special.end_time)) return { 重新开始: () => change({ end_time: moment(7 * DAY) }) }
  if (hasPassed(special.start_time)) return { 结束: () => change({ end_time: moment() }) }
  return { 开始: () => change({ start_time: moment() }) }
}
