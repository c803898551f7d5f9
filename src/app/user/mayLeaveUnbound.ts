import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { ToastUtil } from '../feedback/ToastUtil'
import { Application } from './Application'

const SECOND_PRESS_MS = 1000

let lastPress = Number.NEGATIVE_INFINITY

/** The back key where an account gets the phone that it must have: the second press within a second ends the app. */
export function mayLeaveUnbound(): boolean {
  // A user without a login, or with a phone by now, has nothing to bind there.
  if (!MainService.isLogin() || Application.userInfo.phone) return true
  if (Date.now() - lastPress <= SECOND_PRESS_MS) {
    navigator.end()
    return true
  }
  lastPress = Date.now()
  ToastUtil.showToast('再按一次退出')
  return false
}
