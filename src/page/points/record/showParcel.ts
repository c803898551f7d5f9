import { ToastUtil } from '@/app/feedback/ToastUtil'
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
  const isReceived = (await MainService.confirmReceive({ id: shipment.id })).code === SUCCESS
  reward.isConfirming = false
  ToastUtil.showToast(isReceived ? '收货成功' : '收货失败')
  return isReceived
}
