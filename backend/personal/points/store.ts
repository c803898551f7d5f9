import { DeliveryStatus } from '../../../src/service/model/kinds.ts'
import { type OfUser, ofAccount } from '../../base/belongings.ts'
import { dayIn } from '../../base/time.ts'
import { keepsAddresses, onAddressCorrected } from '../address/index.ts'
import { type Entry, type Reward, seededHistory } from './seed/history.ts'
import { seededProgress, seededStreaks, tasks } from './seed/tasks.ts'

export const checkInDays = ofAccount<OfUser & { readonly day: string }>('signedDays', () =>
  seededStreaks.flatMap(([user_id, days]) =>
    Array.from({ length: days }, (_, place) => ({ id: user_id * 100 + place, user_id, day: dayIn(-place - 1) })),
  ),
)

export interface Progress extends OfUser {
  readonly task_id: number
  /** Empty for a task that isn't daily. */
  readonly day: string
  readonly count: number
  readonly isClaimed: boolean
}

export const taskProgress = ofAccount<Progress>('taskProgress', () =>
  seededProgress.map(([user_id, task_id, count, isClaimed = false], place) => {
    const day = tasks.find(({ id }) => id === task_id)?.isDaily ? dayIn(0) : ''
    return { id: place + 1, user_id, task_id, day, count, isClaimed }
  }),
)

export interface Draw extends OfUser {
  readonly activity_id: number
  /** One prize or ten, also those that are blanks. */
  readonly prize_ids: readonly number[]
  readonly day: string
  /** In milliseconds. */
  readonly drawn_at: number
}

export const draws = ofAccount<Draw>('pointsDraws')

export const ledger = ofAccount<Entry>('pointsLedger', () => seededHistory().entries)

export const rewards = ofAccount<Reward>('pointsRewards', () => seededHistory().rewards)

/** Entries and rewards share one range of ids: the app names either when people confirm that a parcel has arrived. */
export const nextId = () => Math.max(ledger.nextId, rewards.nextId)

onAddressCorrected((address) => {
  for (const parcel of rewards.list({ user_id: address.user_id, status: DeliveryStatus.unsent }))
    if (parcel.address?.id === address.id) rewards.change(parcel, { address })
})

// The app asks for a parcel's own address by the negative of the parcel's id (`addressIdOf`).
keepsAddresses(({ id: user_id }, id) => rewards.first({ user_id, id: -id })?.address)
