import type * as api from '../../../src/service/MainService.ts'
import { PointsSource, TaskKind } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import { icon } from '../../base/icon.ts'
import type { Account } from '../../base/people.ts'
import { dayIn } from '../../base/time.ts'
import { book } from './ledger.ts'
import { CHECK_IN_POINTS, pointsOfDay } from './seed/tasks.ts'
import { checkInDays } from './store.ts'
import { countForTasks } from './tasks.ts'

const hasCheckedIn = ({ id: user_id }: Account, daysAgo: number) =>
  !!checkInDays.first({ user_id, day: dayIn(-daysAgo) })

/** Days since the last missed day, not counting today. */
function lastGap(account: Account): number {
  let daysAgo = 1
  while (hasCheckedIn(account, daysAgo)) daysAgo++
  return daysAgo
}

/** Days without a gap; today counts once the user has checked in. */
export const countCheckInDays = (account: Account) => lastGap(account) - (hasCheckedIn(account, 0) ? 0 : 1)

/** For the staff: the user has checked in one day longer. The day is added before the first one, and pays no points. */
export function lengthenStreak(account: Account): void {
  checkInDays.add({ user_id: account.id, day: dayIn(-lastGap(account)) })
}

/** For the staff: the days in a row end. Today's check-in stays, or it could be repeated and would pay twice. */
export function endStreak({ id: user_id }: Account): void {
  for (const checkIn of checkInDays.list({ user_id })) if (checkIn.day !== dayIn(0)) checkInDays.remove(checkIn)
}

export const endpoints: Endpoints = {
  'GET /signIn/getConfig': ({ account }): AnswerTo<typeof api.getSignConfig> => ({
    integral: account.points,
    day_num: countCheckInDays(account),
    today_is_sign_in: hasCheckedIn(account, 0),
    data: CHECK_IN_POINTS.map((points, index) => ({
      id: index + 1,
      name: `第${index + 1}天`,
      icon: icon(index === 6 ? 'wrapped-gift' : 'coin'),
      show_name: `${points}积分`,
    })),
  }),

  'POST /signIn/check': ({ account }) => {
    if (hasCheckedIn(account, 0)) refuse('今日已经签到过了')
    checkInDays.add({ user_id: account.id, day: dayIn(0) })
    book(account, { source: PointsSource.dailyCheckIn, amount: pointsOfDay(countCheckInDays(account)) })
    countForTasks(account, TaskKind.dailyCheckIn)
  },
}
