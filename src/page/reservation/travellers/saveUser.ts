import { ToastUtil } from '@/app/feedback/ToastUtil'
import type { TravellerChanges } from '@/service/api/person/traveller'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

/** Answers whether it is stored; the user is told why not. */
export async function saveUser(changes: TravellerChanges): Promise<boolean> {
  const { code, message } = await MainService.userSave(changes)
  if (code !== SUCCESS) ToastUtil.showToast(message ?? '保存失败')
  return code === SUCCESS
}
