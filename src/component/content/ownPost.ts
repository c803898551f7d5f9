import { ToastUtil } from '@/app/ToastUtil'
import { NoteStatus, type StrategyPost } from '@/service/api/note'

const notices: Partial<Record<number, string>> = {
  [NoteStatus.inReview]: '攻略正在审核中',
  [NoteStatus.rejected]: '攻略未通过审核',
}

/** It waits for the staff, or was turned down: its menu is the author's, not the share sheet. */
export const isUnpublished = ({ status = 0 }: StrategyPost) => status in notices

export function showOwnPostMenu({ status = 0 }: StrategyPost): void {
  ToastUtil.showToast(notices[status] ?? '')
}
