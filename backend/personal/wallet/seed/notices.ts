import { MessageCategory } from '../../../../src/service/model/kinds.ts'
import { HOUR } from '../../../base/time.ts'
import { link, plain, seedNotices } from '../../message/notify.ts'
import { ageOf } from './wallet.ts'

/** The age of a notice that came some hours after the money was booked. */
const after = (hours: number, ...booked: Parameters<typeof ageOf>) => ageOf(...booked) / HOUR - hours

seedNotices(MessageCategory.wallet, () => [
  [after(0.001, 'withdrawn', 1), plain('提现申请已提交', '你申请提现 ￥50.00 到微信，到账后会通知你。')],
  [
    after(2.3, 'earned', 5),
    plain('奖励已到账', '好友下单奖励 ￥32.97 已存入钱包，可以提现了。', link('/me/wallet', '查看钱包')),
  ],
  [after(3.1, 'withdrawn', 10), plain('提现失败', '￥88.00 未能转入支付宝，已退回钱包。')],
  [after(1.7, 'withdrawn', 21), plain('提现已到账', '￥200.00 已转入你的微信。')],
])
