import type { SaleClock } from '@/booking/promotion/SaleClock'
import type { Prize } from '@/service/api/campaign'
import { daysIn, hoursAndTime } from '@/util/time'

/** What a campaign says while it isn't running: in a dialog when the page opens, and as the answer to a tap. */
export const CLOSED = {
  coming: { title: '活动暂未开始', message: '请在活动时间内参与', refusal: '活动未开始' },
  over: { title: '活动暂已结束', message: '请尽快联系客服领取奖励，逾期视为自动放弃', refusal: '活动已结束' },
}

/**
 * The line that says how long it takes until the campaign begins or ends. It is empty if the campaign has no such times.
 */
export function timeText({ phase, left, hasTimes }: SaleClock): string {
  if (phase === 'over') return '活动已结束'
  if (!hasTimes) return ''
  const prefix = phase === 'coming' ? '距离活动开始还有' : '距离活动结束还有'
  return daysIn(left) > 0 ? `${prefix} ${daysIn(left) + 1} 天` : `${prefix} ${hoursAndTime(left)}`
}

export const prizeLine = (prize: Prize | undefined) => `${prize?.name ?? ''}:${prize?.assets?.name ?? ''}`
