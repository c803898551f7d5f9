import type * as api from '../src/service/MainService.ts'
import { addDays, DateUtl } from '../src/util/time.ts'
import type { AnswerTo, Endpoints } from './base/endpoint.ts'
import { icon } from './base/icon.ts'
import type { Account } from './base/people.ts'
import { collection } from './base/store.ts'

interface SignedDay {
  id: number
  user_id: number
  /** "2024-05-01". */
  day: string
}

const dayBefore = (days: number) => DateUtl.formatYYMMDD(addDays(new Date(), -days))

export const signedDays = collection<SignedDay>('signedDays', () =>
  [1, 2, 3, 4, 5, 6].map((days) => ({ id: days, user_id: 1, day: dayBefore(days) })),
)

const hasSigned = ({ id: user_id }: Account, daysAgo: number) =>
  !!signedDays.first({ user_id, day: dayBefore(daysAgo) })

/** Days without a gap; today counts once it is signed. */
function countSignedDays(account: Account): number {
  const today = hasSigned(account, 0) ? 1 : 0
  let days = 1
  while (hasSigned(account, days)) days++
  return days - 1 + today
}

/** The points for each day of a week without a gap. */
export const SIGN_IN_POINTS = [5, 5, 10, 10, 15, 15, 30]

export const endpoints: Endpoints = {
  'GET /signIn/getConfig': ({ account }): AnswerTo<typeof api.getSignConfig> => ({
    integral: account.points,
    day_num: countSignedDays(account),
    today_is_sign_in: hasSigned(account, 0),
    data: SIGN_IN_POINTS.map((points, index) => ({
      id: index + 1,
      name: `第${index + 1}天`,
      icon: icon(index === 6 ? 'wrapped-gift' : 'coin'),
      show_name: `${points}积分`,
    })),
  }),
}
