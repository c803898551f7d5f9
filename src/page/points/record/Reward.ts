import type { PointsOrder, PointsRecord, PointsReward, Shipment } from '@/service/api/points'
import { PointsSource, RewardType } from '@/service/model/kinds'

/**
 * A card of the history or the deliveries, or a row below one. If it has a parcel, people can see where that is. If it
 * has rewards of its own, they can unfold them.
 */
export class Reward {
  /** Kept here and not in the row's component: a row that leaves the screen is built anew when it comes back. */
  isUnfolded = false

  constructor(
    readonly name: string,
    readonly shipment: Shipment,
    readonly hasParcel: boolean,
    readonly child?: readonly Reward[],
  ) {}

  toggle(): void {
    this.isUnfolded = !this.isUnfolded
  }

  /** Called after the list was loaded again. If `shown`, the same reward from before, was unfolded, this one is, too. */
  inPlaceOf(shown: Reward | undefined): this {
    this.isUnfolded = shown?.isUnfolded ?? false
    for (const [place, reward] of this.child?.entries() ?? []) reward.inPlaceOf(shown?.child?.[place])
    return this
  }
}

/** What differs between the rows of the history and those of the deliveries. */
interface Reading {
  nameOf(reward: PointsReward): string | null | undefined
  /** Only asked about a reward that has no further rewards in it. */
  hasParcel(reward: PointsReward): boolean
}

const IN_HISTORY: Reading = {
  nameOf: ({ reward_name }) => reward_name,
  hasParcel: ({ source }) => source === RewardType.posted,
}

const IN_DELIVERIES: Reading = { nameOf: ({ reward_info }) => reward_info?.show_name, hasParcel: () => true }

function readRow(reward: PointsReward, reading: Reading): Reward {
  const child = reward.child?.length ? reward.child.map((one) => readRow(one, reading)) : undefined
  return new Reward(reading.nameOf(reward) ?? '', reward, !child && reading.hasParcel(reward), child)
}

function readCard(name: string | null | undefined, record: PointsRecord | PointsOrder, reading: Reading): Reward {
  const hasParcel = record.type === RewardType.posted
  const child = hasParcel || !record.child?.length ? undefined : record.child.map((one) => readRow(one, reading))
  return new Reward(name ?? '', record, hasParcel, child)
}

const TITLES: Record<number, string> = {
  [PointsSource.dailyCheckIn]: '每日签到',
  [PointsSource.task]: '积分任务',
  [PointsSource.draw]: '积分抽奖',
}

export const rewardOfRecord = (record: PointsRecord) =>
  readCard(record.source === PointsSource.named ? record.show_name : TITLES[record.source ?? 0], record, IN_HISTORY)

export const rewardOfOrder = (order: PointsOrder, isPrize: boolean) =>
  readCard(isPrize ? order.show_name : order.reward_info?.show_name, order, IN_DELIVERIES)
