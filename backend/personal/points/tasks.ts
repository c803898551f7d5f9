/*
 * Keeps count of what users have done for their tasks and pays out the points. Progress is looked
 * up by user, task and day, and a missing record counts as nothing done. Other code reports a deed
 * through countForTasks or countForTask, the lists show the result through describeTask, and
 * claiming marks the task before the points are booked.
 */
import type { PointsTask } from '../../../src/service/api/points.ts'
import type * as api from '../../../src/service/MainService.ts'
import { PointsSource, type TaskKind } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { dayIn } from '../../base/time.ts'
import { book } from './ledger.ts'
import { type Task, tasks } from './seed/tasks.ts'
import { type Progress, taskProgress } from './store.ts'

/**
 * The state that asks for tasks whose points can be claimed now; any other number lists the
 * unfinished ones. Claimed tasks are in neither list.
 */
const WAITING = 1

/**
 * The day is part of the key for daily tasks, so the next day finds no record and starts from 0.
 * One-time tasks have an empty day and keep their record.
 */
const keyOf = (account: Account, task: Task) => ({
  user_id: account.id,
  task_id: task.id,
  day: task.isDaily ? dayIn(0) : '',
})

type Standing = Pick<Progress, 'count' | 'isClaimed'>

const progressOf = (account: Account, task: Task): Standing =>
  taskProgress.first(keyOf(account, task)) ?? { count: 0, isClaimed: false }

/**
 * Creates the record on the first change. The key is worked out once, so the search and the new
 * record agree on the day.
 */
function setProgress(account: Account, task: Task, changes: Partial<Standing>): void {
  const key = keyOf(account, task)
  const known = taskProgress.first(key)
  if (known) taskProgress.change(known, changes)
  else taskProgress.add({ ...key, count: 0, isClaimed: false, ...changes })
}

/**
 * With a times of 0 this is false from the start, which lets the welcome gift be claimed without
 * any progress.
 */
export const isUndone = (account: Account, task: Task) => progressOf(account, task).count < task.times

/**
 * Stops at times, so a fourth like still reads 3 of 3, and counting on after a claim does no harm.
 */
export function countForTask(account: Account, task: Task): void {
  setProgress(account, task, { count: Math.min(progressOf(account, task).count + 1, task.times) })
}

/** The user has once more done what tasks of this kind ask for. */
export function countForTasks(account: Account, kind: TaskKind): void {
  // One deed can count twice: a share moves both the daily task 12 and the newcomers' task 4.
  for (const task of tasks) if (task.kind === kind) countForTask(account, task)
}

/**
 * comp is 1 only between finishing and claiming. At 1 of 1 unclaimed it is 1 with rc and get at 0;
 * the claim turns all three around.
 */
export function describeTask(account: Account, task: Task): Whole<PointsTask> {
  const { count, isClaimed } = progressOf(account, task)
  return {
    id: task.id,
    name: task.name,
    details: task.details,
    r_name: `+${task.points}积分`,
    t_type: task.kind,
    t_count: task.times,
    curr: count,
    comp: Number(count >= task.times && !isClaimed),
    rc: Number(isClaimed),
    get: Number(isClaimed),
  }
}

export const endpoints: Endpoints = {
  'GET /task/user_task_list': ({ account }): AnswerTo<typeof api.getTaskList> => {
    // Passing false picks the newcomers' tasks for type1, and true the daily ones for type2.
    const listed = (isDaily: boolean) =>
      tasks.filter((task) => task.isDaily === isDaily).map((task) => describeTask(account, task))
    return { type1: listed(false), type2: listed(true) }
  },

  'GET /task/user_state_task_list': ({ account, number }): AnswerTo<typeof api.getBeforeFiveTaskList> => ({
    list: tasks
      .filter((task) => !progressOf(account, task).isClaimed)
      .map((task) => describeTask(account, task))
      .filter(({ comp }) => !!comp === (number('state') === WAITING))
      .slice(0, number('limit', 5)),
  }),

  // The app asks for daily tasks to begin anew. Their progress is kept by the day, so there is nothing to do.
  'GET /task/refresh_task': ({ account }) => void account,

  'GET /task/reward_task': ({ account, number }) => {
    // The lines below need a task, so they rely on refuse not returning.
    const task = tasks.find(({ id }) => id === number('id')) ?? refuse('任务不存在')
    if (progressOf(account, task).isClaimed) refuse('奖励已经领过了')
    if (isUndone(account, task)) refuse('任务还没有完成')
    // Only isClaimed changes and the count stays. This mark is what makes a second request fail
    // the check above instead of booking the points again.
    setProgress(account, task, { isClaimed: true })
    book(account, { source: PointsSource.task, amount: task.points })
  },
}
