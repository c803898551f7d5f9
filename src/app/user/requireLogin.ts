import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'

/** Whether the user is logged in. For one who isn't the login page opens; what they tapped isn't taken up again. */
export function requireLogin(): boolean {
  if (MainService.isLogin()) return true
  void navigator.open('/login')
  return false
}
