import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import type { Report } from '@/service/api/social/review'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import ReportDialog from './ReportDialog.vue'

/** What is reported, and whose it is. */
export type Reported = Omit<Report, 'describe'>

/** Asks for the reason, sends the report and tells the person how it went. Answers whether it has arrived. */
export async function reportWithReason(reported: Reported, { mayBeEmpty = false } = {}): Promise<boolean> {
  const describe = await navigator.dialog(ReportDialog)
  if (describe === undefined) return false
  if (!describe && !mayBeEmpty) {
    ToastUtil.showToast('请输入举报理由')
    return false
  }
  const answer = await MainService.report({ ...reported, describe })
  ToastUtil.showToast(answer.code === SUCCESS ? '举报成功' : answer.message || '举报失败')
  return answer.code === SUCCESS
}
