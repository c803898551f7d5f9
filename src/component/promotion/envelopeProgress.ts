import type { RedEnvelope } from '@/service/api/promotion'

const BY_SPENDING = 1

export interface Progress {
  /** Never more than the goal. */
  readonly done: number
  readonly goal: number
}

function progress(done: unknown, goal: unknown): Progress {
  const most = Number(goal) || 0
  return { done: Math.min(Number(done) || 0, most), goal: most }
}

export const isForSpending = ({ type }: Pick<RedEnvelope, 'type'>) => type === BY_SPENDING

/** What earns users a share of the red envelope's money: the yuan that they spend, or the friends whom they invite. */
export const earningOf = (envelope: Pick<RedEnvelope, 'type'>) =>
  isForSpending(envelope) ? { done: '已消费', unit: '元' } : { done: '已邀请', unit: '人' }

export const ownProgress = (envelope: RedEnvelope) => progress(envelope.user_complete_count, envelope.threshold)

export const totalProgress = (envelope: RedEnvelope) => progress(envelope.complete_count, envelope.target)

/** It compares whole numbers, because only those are shown. */
export const isReached = ({ done, goal }: Progress) => Math.trunc(done) >= Math.trunc(goal)
