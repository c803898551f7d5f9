/*
 * Defines the three lotteries, the sectors of their wheels and the text of their rules. Lotteries
 * and wheels are tied together by position: the lottery with the id 1 uses the first wheel. A
 * prize's id is built from its lottery's id and its place on the wheel, so the lottery can be
 * worked out from the prize alone, as findPrize and the seeded history do. Reordering sectors
 * therefore changes what the ids in the history and in the list of winners stand for.
 */
import { fromDayToDay, type Period } from '../../../base/period.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { coupon, type Gift, money, points, posted } from './gifts.ts'

export interface Prize {
  readonly id: number
  readonly name: string
  /** Its name in the emoji set. */
  readonly icon: string
  /** Out of 1,000 draws. */
  readonly chance: number
  /** Missing for a blank, which wins nothing. */
  readonly gift?: Gift
}

export interface Lottery extends Period {
  readonly id: number
  readonly name: string
  /**
   * Points for a single draw; the history books ten draws of the lottery that costs 20 as -200.
   */
  readonly cost: number
  readonly drawsADay: number
  /** Without one the app shows its own. */
  readonly wheel?: PictureName
}

/**
 * The ids have to run from 1 without a gap, since prizesOf takes the wheel at the id minus one.
 * The periods are set anew by each call, relative to the current day.
 */
export const seededLotteries = (): Lottery[] => [
  { id: 1, name: '好运场', cost: 20, drawsADay: 20, ...fromDayToDay(-90, 60) },
  { id: 2, name: '海岛场', cost: 50, drawsADay: 10, wheel: 'wheel-island', ...fromDayToDay(-45, 20) },
  { id: 3, name: '远行场', cost: 100, drawsADay: 10, wheel: 'wheel-journey', ...fromDayToDay(-60, -2) },
]

type Row = [name: string, icon: string, chance: number, Gift?]

/**
 * Shared by the three wheels, each time as the fourth sector, so the blanks have the ids 14, 24
 * and 34. The other chances of each wheel add up to 700; whoever changes the 300 must adjust all
 * three wheels to keep the sum at 1,000.
 */
const BLANK: Row = ['谢谢参与', 'four-leaf-clover', 300]

/** For each lottery, in the order of the sectors on its wheel. */
const wheels: Row[][] = [
  [
    ['积分', 'coin', 200, points(50)],
    ['优惠券', 'ticket', 250, coupon('满100减10优惠券', 805)],
    ['行李箱', 'luggage', 5, posted('20 寸登机行李箱')],
    BLANK,
    ['墨镜', 'sunglasses', 40, posted('偏光墨镜')],
    ['红包', 'red-envelope', 133, money(0.88)],
    ['相机', 'camera', 2, posted('复古胶片相机')],
    ['椰子', 'coconut', 70, posted('新鲜椰子两只装')],
  ],
  [
    ['积分', 'coin', 200, points(100)],
    ['游泳圈', 'ring-buoy', 50, posted('充气游泳圈')],
    ['优惠券', 'ticket', 220, coupon('满300减20优惠券', 801)],
    BLANK,
    ['潜水镜', 'diving-mask', 15, posted('防雾潜水镜')],
    ['红包', 'red-envelope', 120, money(1.88)],
    ['遮阳伞', 'umbrella-on-ground', 25, posted('沙滩遮阳伞')],
    ['饮料', 'tropical-drink', 70, posted('热带果汁饮料一箱')],
  ],
  [
    ['积分', 'coin', 200, points(200)],
    ['双肩包', 'backpack', 40, posted('轻量旅行双肩包')],
    ['优惠券', 'ticket', 250, coupon('满500减50酒店优惠券', 803)],
    BLANK,
    ['机票', 'airplane', 50, coupon('200元机票券', 806)],
    ['红包', 'red-envelope', 120, money(6.6)],
    ['酒店', 'hotel', 30, coupon('300元酒店住宿券', 807)],
    ['耳机', 'headphone', 10, posted('降噪头戴耳机')],
  ],
]

/** The third prize of the first lottery has the id 13. */
export const prizesOf = (lottery_id: number): Prize[] =>
  (wheels[lottery_id - 1] ?? []).map(([name, icon, chance, gift], place) => ({
    id: lottery_id * 10 + place + 1,
    name,
    icon,
    chance,
    gift,
  }))

/**
 * Undoes the numbering of prizesOf: 13 gives 1. This holds for up to nine sectors on a wheel, as a
 * tenth on the first would get the id 20 and count as the second lottery's. An id of 0 gives 0,
 * for which there is no wheel.
 */
export const lotteryOfPrize = (prize_id: number) => Math.floor(prize_id / 10)

/**
 * Gives undefined for an id without a sector: 19 leads to the first wheel, which has no ninth
 * sector.
 */
export const findPrize = (id: number) => prizesOf(lotteryOfPrize(id)).find((prize) => prize.id === id)

/** People without an account here, for the list of winners. */
export const earlierWinners: [phone: string, prize_id: number][] = [
  ['13826516621', 13],
  ['15902270834', 11],
  ['18611743095', 15],
  ['17701268842', 12],
  ['13570925517', 11],
  ['18857102263', 22],
  ['15013386470', 21],
  ['13308190756', 23],
  ['19925604418', 32],
  ['13681937729', 31],
]

/**
 * Returns HTML. Cutting the times to 16 characters leaves the date, the hour and the minute. Cost
 * and daily limit come from the lottery, whereas the ten draws in a row are fixed wording.
 */
export const rulesOf = ({ name, cost, drawsADay, start_time, end_time }: Lottery) => `
<h4>活动时间</h4>
<p>${start_time.slice(0, 16)} 至 ${end_time.slice(0, 16)}</p>
<h4>怎么参加</h4>
<ol><li>${name}每抽一次消耗 ${cost} 积分，也可以一次连抽十次。</li><li>每人每天最多抽 ${drawsADay} 次，第一次必中。</li><li>抽奖用掉的积分不退回。</li></ol>
<h4>怎么领奖</h4>
<ol><li>积分、优惠券和红包立即到账。</li><li>实物奖品请在“我的快递”里添加收货地址，我们核实后包邮寄出；寄出之前都可以更换地址。</li><li>抽中的奖品都可以在“中奖记录”里查到。</li></ol>
<h4>其他说明</h4>
<p>奖品不能折现或转让。以不正当方式获得的奖品，沐程有权收回。</p>`
