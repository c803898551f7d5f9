import { TaskKind } from '../../../../src/service/model/kinds.ts'

export interface Task {
  readonly id: number
  /** It begins anew every day; the others are for newcomers, and pay once. */
  readonly isDaily: boolean
  readonly kind: TaskKind
  readonly name: string
  /** How often it must be done; 0 if there is nothing to do for the points. */
  readonly times: number
  readonly points: number
  readonly details: string
}

type Row = [id: number, TaskKind, name: string, times: number, points: number, details: string]

const { other, dailyCheckIn, watch, share, like, comment } = TaskKind

const forNewcomers: Row[] = [
  [1, other, '新人见面礼', 0, 200, '欢迎来到沐程！这份积分不用做任务，直接领取就好。'],
  [2, dailyCheckIn, '完成第一次签到', 1, 100, '在积分中心签到一次即可领取，每个账号限一次。'],
  [3, other, '完善个人资料（$c/$m）', 1, 200, '在个人资料里填好头像、昵称、生日和所在地区，审核通过后即可领取。'],
  [4, share, '第一次分享沐程', 1, 100, '把沐程或喜欢的行程分享给好友即可领取，每个账号限一次。'],
]

const daily: Row[] = [
  [11, watch, '观看旅行视频（$c/$m）', 5, 10, '在视频页看完 5 个视频即可领取，每天一次。'],
  [12, share, '分享沐程给好友（$c/$m）', 1, 20, '分享到微信或 QQ 即可领取，每天一次。'],
  [13, dailyCheckIn, '每日签到（$c/$m）', 1, 5, '签到之后再领一份，每天一次。'],
  [14, like, '给喜欢的视频点赞（$c/$m）', 3, 5, '给 3 个视频点赞即可领取，每天一次。'],
  [15, comment, '评论一个视频（$c/$m）', 1, 10, '在视频下写一条评论即可领取，每天一次。'],
]

const tasksOf = (rows: Row[], isDaily: boolean): Task[] =>
  rows.map(([id, kind, name, times, points, details]) => ({ id, isDaily, kind, name, times, points, details }))

export const tasks = [...tasksOf(daily, true), ...tasksOf(forNewcomers, false)]

/** How far the seeded accounts have come. */
export const seededProgress: [user_id: number, task_id: number, count: number, isClaimed?: true][] = [
  [1, 1, 0, true],
  [1, 2, 1, true],
  [1, 3, 1],
  [1, 11, 2],
  [1, 14, 3],
  [2, 2, 1],
  [3, 2, 1],
  [4, 2, 1],
]

/** The points for each day of a week without a gap. */
export const CHECK_IN_POINTS = [5, 5, 10, 10, 15, 15, 30]

/** After a week every further day pays like the seventh. */
export const pointsOfDay = (day: number) => CHECK_IN_POINTS[Math.min(day, CHECK_IN_POINTS.length) - 1] ?? 0

/** Users' days checked in without a gap, to yesterday. */
export const seededStreaks: [user_id: number, days: number][] = [
  [1, 6],
  [2, 3],
  [3, 7],
  [4, 9],
]
