import { WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'

export interface DailyCheckInDay {
  id: number
  name: string
  icon?: string
  /** The reward of the day. */
  show_name: string
}

export interface DailyCheckIn {
  /** The user's points. */
  integral?: number
  /** Days checked in without a gap. */
  day_num?: number
  today_is_sign_in?: boolean
  data: DailyCheckInDay[]
}

export const getSignConfig = () => main.get<DailyCheckIn>('/signIn/getConfig', {}, WITH_TOKEN)

/** `day` is today. If the answer is lost just before midnight, the next check-in is a new one all the same. */
export const pointsSign = (day: string) => main.post('/signIn/check', {}, { ...WRITES, writes: day })
