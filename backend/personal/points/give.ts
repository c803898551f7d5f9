import { DeliveryStatus, MessageCategory, PointsSource, RewardType } from '../../../src/service/model/kinds.ts'
import type { Account } from '../../base/people.ts'
import { moment } from '../../base/time.ts'
import { giveCoupon } from '../coupon/index.ts'
import { notify, paragraphs } from '../message/notify.ts'
import { giveMoney } from '../wallet/index.ts'
import { book } from './ledger.ts'
import { type Gift, partsOf } from './seed/gifts.ts'
import type { Reward } from './seed/history.ts'
import { nextId, rewards } from './store.ts'

type Origin = Partial<Pick<Reward, 'parent_id' | 'goods_id' | 'prize_id' | 'cost' | 'address' | 'remarks'>>

function credit(account: Account, gift: Gift): void {
  if (gift.type === RewardType.coupon) giveCoupon(account, gift.coupon_id)
  if (gift.type === RewardType.money) giveMoney(account.id, `积分奖励 · ${gift.name}`, gift.amount)
  // Points can't be exchanged for points, so these were won in a draw.
  if (gift.type === RewardType.points) book(account, { source: PointsSource.draw, amount: gift.amount })
}

/** A prize that comes by post waits for an address. `records` is the page that lists what was won. */
export function tellOfParcel({ id }: Account, name: string, occasion: string, records: string): void {
  const content = paragraphs(
    `你在${occasion}中抽到了「${name}」，请打开${records}，在右上角的“我的快递”里添加收货地址。`,
  )
  notify(id, MessageCategory.system, { title: '恭喜中奖', content })
}

/** What comes by post waits for the staff; everything else is the user's at once. */
export function give(account: Account, gift: Gift, origin: Origin): Reward {
  const { type, name } = gift
  const status = type === RewardType.posted ? DeliveryStatus.unsent : DeliveryStatus.received
  const values = { user_id: account.id, type, name, status, cost: 0, created_at: moment(), ...origin }
  const reward = rewards.add(values, nextId())
  credit(account, gift)
  for (const part of partsOf(gift)) give(account, part, { parent_id: reward.id })
  return reward
}
