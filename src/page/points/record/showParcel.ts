import { ToastUtil } from '@/app/feedback/ToastUtil'
import { wordsFor } from '@/app/feedback/wordsFor'
import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import DeliveryOrderView from './DeliveryOrderView.vue'
import type { Reward } from './Reward'

/** Returns whether the user confirmed that it has come. */
export async function showParcel(reward: Reward): Promise<boolean> {
  const { shipment } = reward
  if (!(await navigator.dialog(DeliveryOrderView, { shipment }))) return false
  if ((await ask({ title: '确认已收到货吗？', cancel: '没有收', confirm: '确认收到' })) !== 'confirm') return false
  reward.isConfirming = true
  const answer = await MainService.confirmReceive({ id: shipment.id })
  reward.isConfirming = false
  ToastUtil.showToast(answer.code === SUCCESS ? '收货成功' : wordsFor(answer, '收货失败'))
  return answer.code === SUCCESS
}
