import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/ServiceAnswer'
import { LoadingUtil } from '../feedback/LoadingUtil'
import { ToastUtil } from '../feedback/ToastUtil'
import { action } from '../state/action'
import { Application } from '../user/Application'
import { requireLogin } from '../user/requireLogin'

/** Opens a user's profile, once the back end has said that there is one. */
export const openProfile = action(async (id: number) => {
  if (!requireLogin()) return
  const answer = await LoadingUtil.during(MainService.getMainUserInfo({ id }))
  // There is no answer if the user has cancelled or left the page meanwhile.
  if (!answer) return
  if (answer.code !== SUCCESS) return ToastUtil.showToast(answer.message ?? '')
  void navigator.open(id === Application.userInfo.user_id ? '/me/my_main_page' : '/me/other_main_page', id)
})
