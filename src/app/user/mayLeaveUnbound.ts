import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { ToastUtil } from '../feedback/ToastUtil'
import { Application } from './Application'

const SECOND_PRESS_MS = 1000

let lastPress = Number.NEGATIVE_INFINITY

/**
 * For the back key on the page where an account must get a phone number. Returns whether that page may close. While it may not,
 * a second press within a second ends the app.
 */
export function mayLeaveUnbound(): boolean {
  // Whoever has logged out, or has a phone number by now, has nothing left to do there.
  if (!MainService.isLogin() || Application.userInfo.phone) return true
  if (Date.now() - lastPress <= SECOND_PRESS_MS) {
    navigator.end()
    return true
  }
  lastPress = Date.now()
  ToastUtil.showToast('再按一次退出')
  return false
}
