import { succeeds } from '@/app/feedback/succeeds'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import type { Report } from '@/service/api/review'
import * as MainService from '@/service/MainService'
import ReportDialog from '@/ui/overlay/ReportDialog.vue'

/** What is reported, and whose it is. */
export type Reported = Omit<Report, 'describe'>

/** Asks for the reason, sends the report and tells the person how it went. Returns whether it has arrived; else it can be sent again. */
export async function reportWithReason(reported: Reported, { mayBeEmpty = false, typed = '' } = {}): Promise<boolean> {
  const { top } = navigator
  const describe = await navigator.dialog(ReportDialog, { typed })
  if (describe === undefined) return false
  if (!describe && !mayBeEmpty) {
    ToastUtil.showToast('请输入举报理由')
    return false
  }
  if (await succeeds(MainService.report({ ...reported, describe }), '举报失败', { success: '举报成功' })) return true
  return top?.isOnTop ? reportWithReason(reported, { mayBeEmpty, typed: describe }) : false
}
