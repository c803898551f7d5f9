import type { RedEnvelope } from '@/service/api/product/promotion'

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

export const isForSpending = (envelope: RedEnvelope) => envelope.type === BY_SPENDING

export const ownProgress = (envelope: RedEnvelope) => progress(envelope.user_complete_count, envelope.threshold)

export const totalProgress = (envelope: RedEnvelope) => progress(envelope.complete_count, envelope.target)

/** In whole numbers, as they are shown. */
export const isReached = ({ done, goal }: Progress) => Math.trunc(done) >= Math.trunc(goal)
