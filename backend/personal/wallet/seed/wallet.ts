import { Business, Payout, PayType, Settling } from '../../../../src/service/model/kinds.ts'
import { jitter } from '../../../base/seededRandom.ts'
import { DAY, HOUR, MINUTE } from '../../../base/time.ts'

const { reward, bonus, activity } = Business
const { pending, settled, cancelled } = Settling
const { weChat, alipay } = PayType
const { asked, rejected, underWay, failed, arrived } = Payout

/** A type that the app doesn't know, to show its fallback text. */
const UNKNOWN = 7

/** How long ago the income or the withdrawal of that day was booked. */
export const ageOf = (what: 'earned' | 'withdrawn', daysAgo: number): number =>
  daysAgo * DAY + (daysAgo + 1) * 37 * MINUTE + jitter(daysAgo, what, 3 * HOUR)

/** The first account's income: days ago, title, yuan, `business`, `status`. */
export const seededIncome = [
  [0, '好友下单奖励 · 皮皮岛一日游', 12.54, reward, pending],
  [1, '好友下单奖励 · 斯米兰浮潜', 20.04, reward, pending],
  [2, '好友首单加奖', 10, bonus, pending],
  [3, '好友下单奖励 · 夜市美食漫步', 8.94, reward, cancelled],
  [4, '海岛季活动返现', 30, activity, pending],
  [5, '好友下单奖励 · 海景泳池酒店', 32.97, reward, settled],
  [6, '好友下单奖励 · 落日帆船', 11.91, reward, settled],
  [8, '订单差价补偿', 15, activity, UNKNOWN],
  [12, '好友下单奖励 · 水上别墅两晚', 80.4, reward, settled],
  [19, '邀请满十人奖励', 200, bonus, settled],
  [26, '好友下单奖励 · 大象保护营', 15.84, reward, settled],
  [44, '好友下单奖励 · 清迈水灯节', 41.4, reward, settled],
  [63, '游记征集一等奖', 300, activity, settled],
  [90, '年度邀请榜奖励', 135.98, bonus, settled],
] as const

/** The first account's withdrawals: days ago, `pay_type`, yuan, `status`. */
export const seededWithdrawals = [
  [1, weChat, 50, asked],
  [2, alipay, 60, underWay],
  [3, weChat, 50, UNKNOWN],
  [10, alipay, 88, failed],
  [21, weChat, 200, arrived],
  [38, weChat, 120, rejected],
  [57, alipay, 140, arrived],
  [80, weChat, 50, arrived],
] as const
