import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'

export interface SignInDay {
  id: number
  name: string
  icon?: string
  /** The reward of the day. */
  show_name: string
}

export interface SignConfig {
  /** The user's points. */
  integral?: number
  /** Days signed in without a gap. */
  day_num?: number
  today_is_sign_in?: boolean
  data: SignInDay[]
}

export const getSignConfig = () => main.get<SignConfig>('/signIn/getConfig', {}, WITH_TOKEN)

export const pointsSign = () => main.post('/signIn/check', {}, WITH_TOKEN)
