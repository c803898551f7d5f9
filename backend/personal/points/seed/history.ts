import { DeliveryStatus, PointsSource, RewardType } from '../../../../src/service/model/kinds.ts'
import { seededRandom } from '../../../base/seededRandom.ts'
import { DAY, moment } from '../../../base/time.ts'
import { type KeptAddress, seededAddresses } from '../../address/seed/addresses.ts'
import { type Gift, pack, partsOf, posted } from './gifts.ts'
import { seededGoods } from './goods.ts'
import { findPrize, lotteryOfPrize, seededLotteries } from './lotteries.ts'
import { pointsOfDay, seededStreaks } from './tasks.ts'

/** A line of somebody's ledger. That of an exchange has the id of its order. */
export interface Entry {
  readonly id: number
  readonly user_id: number
  readonly source: PointsSource
  readonly name: string
  /** Below 0 for what was spent. */
  readonly amount: number
  readonly after: number
  readonly created_at: string
}

/** Exchanged goods, a prize, or a part of a pack. */
export interface Reward {
  readonly id: number
  readonly user_id: number
  /** The pack that it lies in, or the entry of the draw that won it. */
  readonly parent_id?: number
  readonly goods_id?: number
  readonly prize_id?: number
  readonly type: Gift['type']
  readonly name: string
  /** In points. */
  readonly cost: number
  readonly status: number
  readonly created_at: string
  /** A copy from when it was chosen. */
  readonly address?: KeptAddress
  readonly remarks?: string
  readonly company_name?: string
  readonly tracking_number?: string
}

type Delivery = Pick<Reward, 'status' | 'address' | 'company_name' | 'tracking_number'>

const { unsent, sent, received } = DeliveryStatus

/** A prize that still needs an address. */
const UNADDRESSED: Delivery = { status: unsent }

const anniversaryPack = pack(
  '周年庆海岛礼包',
  posted('条纹速干沙滩巾'),
  pack('晒后护理小礼盒', posted('芦荟修护凝胶'), posted('椰子油手工皂')),
)

/** Writes the seeded accounts' past, from the oldest day on. */
class History {
  readonly entries: Entry[] = []
  readonly rewards: Reward[] = []
  private lastId = 0
  private user_id = 0
  private created_at = ''
  private visits = 0

  /** Sets the time of the next entries. On the same day once more, it is a quarter of an hour later. */
  on(daysAgo: number, user_id = 1): this {
    const day = moment(-daysAgo * DAY).slice(0, 10)
    const isSecond = user_id === this.user_id && this.created_at.startsWith(day)
    const minute = ((daysAgo * 17 + user_id) % 45) + (isSecond ? 15 : 0)
    const second = seededRandom(++this.visits, 'points', 60)
    const twoDigits = (number: number) => String(number).padStart(2, '0')
    this.user_id = user_id
    this.created_at = `${day} ${10 + ((daysAgo * 7) % 12)}:${twoDigits(minute)}:${twoDigits(second)}`
    return this
  }

  book(source: PointsSource, amount: number, name = '', id = ++this.lastId): number {
    const { user_id, created_at } = this
    const after = (this.entries.findLast((entry) => entry.user_id === user_id)?.after ?? 0) + amount
    this.entries.push({ id, user_id, source, name, amount, after, created_at })
    return id
  }

  exchange(goods_id: number, delivery?: Delivery): void {
    const goods = seededGoods().find(({ id }) => id === goods_id)
    if (goods) this.order(goods.gift, goods.points, delivery, goods_id)
  }

  order(gift: Gift, cost: number, delivery?: Delivery, goods_id = 0): void {
    this.book(PointsSource.named, -cost, gift.name, this.give(gift, { goods_id, cost }, delivery))
  }

  /** `deliveries` has one for each of the prizes that come by post. */
  draw(prize_ids: number[], ...deliveries: Delivery[]): void {
    const cost = seededLotteries().find(({ id }) => id === lotteryOfPrize(prize_ids[0] ?? 0))?.cost ?? 0
    const parent_id = this.book(PointsSource.draw, -cost * prize_ids.length)
    for (const prize_id of prize_ids) {
      const gift = findPrize(prize_id)?.gift
      if (!gift) continue
      this.give(gift, { parent_id, prize_id, cost }, gift.type === RewardType.posted ? deliveries.shift() : undefined)
      if (gift.type === RewardType.points) this.book(PointsSource.draw, gift.amount)
    }
  }

  private give(gift: Gift, origin: Partial<Reward>, delivery: Delivery = { status: received }): number {
    const { user_id, created_at } = this
    const id = ++this.lastId
    this.rewards.push({ id, user_id, created_at, type: gift.type, name: gift.name, cost: 0, ...origin, ...delivery })
    for (const part of partsOf(gift)) this.give(part, { parent_id: id }, delivery)
    return id
  }
}

/** Each account's entries add up to the points that it is seeded with. */
export function seededHistory(): Pick<History, 'entries' | 'rewards'> {
  const [home] = seededAddresses()
  const to = (status: number, company_name?: string, tracking_number?: string): Delivery => ({
    status,
    address: home,
    company_name,
    tracking_number,
  })
  const past = new History()
  past.on(88).book(PointsSource.task, 200)
  past.on(87).book(PointsSource.dailyCheckIn, 5)
  past.on(87).book(PointsSource.task, 100)
  past.on(80).book(PointsSource.named, 4640, '年度旅行家奖励')
  past.on(72).order(anniversaryPack, 1500, to(received, '中通快递', '78412906653021'))
  past.on(64).draw([12, 14, 18, 11, 16, 14, 12, 15, 11, 14], to(received, '圆通速递', 'YT7530188264410'), to(received))
  past.on(51).exchange(15, to(received, '韵达快递', '433870215596042'))
  past.on(44).book(PointsSource.named, 2000, '游记征集一等奖')
  past.on(40).exchange(9)
  past.on(37).book(PointsSource.named, 100, '老朋友感恩季抽奖')
  past.on(30).draw([21, 24, 23, 28, 26, 24, 22, 21, 23, 24], to(sent, '京东物流', 'JDV014688203517'), to(unsent))
  past.on(21).exchange(7)
  past.on(18).book(PointsSource.named, 1500, '邀请满十人奖励')
  past.on(15).draw([11, 18, 14, 12, 15, 16, 14, 11, 18, 12], UNADDRESSED, UNADDRESSED, UNADDRESSED)
  past.on(12).exchange(8, to(sent))
  past.on(10).book(PointsSource.task, 20)
  past.on(9).exchange(16, to(sent, '顺丰速运', 'SF1402857736190'))
  past.on(8).draw([14])
  past.on(8).book(PointsSource.task, 15)
  past.on(7).exchange(14, to(unsent))
  for (const [user_id, days] of seededStreaks) {
    for (let day = 1; day <= days; day++)
      past.on(days + 1 - day, user_id).book(PointsSource.dailyCheckIn, pointsOfDay(day))
  }
  return past
}
