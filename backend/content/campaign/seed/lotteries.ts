import { fromDayToDay } from '../../../base/period.ts'
import type { PictureName } from '../../../base/pictureNames.ts'

export const seededLotteries = () => [
  { id: 1, name: '海岛幸运季', ...fromDayToDay(-9, 5) },
  { id: 2, name: '周末转好运', ...fromDayToDay(3, 12) },
  { id: 3, name: '老朋友感恩季', ...fromDayToDay(-40, -26) },
]

export interface PrizeSeed {
  readonly id: number
  readonly rank: string
  readonly name: string
  readonly picture: PictureName
  /** Out of 1,000 draws. */
  readonly chance: number
  /** The prize is this coupon, these points or this money in yuan; others come by post. */
  readonly coupon?: number
  readonly points?: number
  readonly yuan?: number
}

export const BLANK: PrizeSeed = { id: 18, rank: '再接再厉', name: '谢谢参与', picture: 'prize-thanks', chance: 300 }

/** In the order of the sectors on the wheel's picture. */
export const prizes: readonly PrizeSeed[] = [
  { id: 11, rank: '特等奖', name: '海岛双人游', picture: 'prize-island-trip', chance: 2 },
  { id: 12, rank: '幸运奖', name: '20元优惠券', picture: 'prize-coupon', chance: 300, coupon: 701 },
  { id: 13, rank: '一等奖', name: '旅行箱', picture: 'prize-suitcase', chance: 18 },
  { id: 14, rank: '参与奖', name: '100积分', picture: 'prize-points', chance: 200, points: 100 },
  { id: 15, rank: '二等奖', name: '往返船票', picture: 'prize-ferry-tickets', chance: 40 },
  { id: 16, rank: '三等奖', name: '现金红包', picture: 'prize-red-envelope', chance: 60, yuan: 8.8 },
  { id: 17, rank: '四等奖', name: '出行礼包', picture: 'prize-gift-pack', chance: 80 },
  BLANK,
]

/** Who won what in which lottery, and how many hours after its start. */
export const seededDraws: [user: number, lottery: number, prize: number, hours: number][] = [
  [1, 3, 17, 26.4],
  [1, 3, 14, 75.2],
  [6, 3, 13, 98.7],
  [9, 3, 12, 140.1],
  [2, 1, 12, 3.3],
  [4, 1, 15, 19.8],
  [5, 1, 14, 33.1],
  [7, 1, 17, 52.6],
  [3, 1, 11, 80.9],
  [8, 1, 12, 101.2],
  [10, 1, 16, 127.5],
  [6, 1, 14, 150.4],
  [11, 1, 13, 171.7],
  [12, 1, 12, 196.3],
]

export const lotteryCoupons = [702, 703, 704]

export const lotteryRules = `
<h3>怎么参加</h3>
<ol><li>活动期间，每位登录用户有 3 次抽奖机会，第一次必中。</li><li>把沐程分享给好友，每天可以再得 1 次。</li><li>没有用完的机会在活动结束后失效。</li></ol>
<h3>怎么领奖</h3>
<ol><li>优惠券直接放入“我的优惠券”，30 天内有效；积分和现金红包立即到账。</li><li>其他奖品包邮寄出，请在“我的中奖记录”右上角的“我的快递”里添加收货地址。</li><li>抽中的奖品都可以在“我的中奖记录”里查到。</li></ol>
<h3>其他说明</h3>
<p>奖品不能折现或转让。同一手机号、同一设备视为同一用户；以不正当方式获得的奖品，沐程有权收回。</p>`
