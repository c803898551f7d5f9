import type { DailyCheckIn, DailyCheckInDay } from '@/service/api/daily-check-in'

export interface DayCard extends DailyCheckInDay {
  /** Whether the user can still earn its reward. */
  readonly isAhead: boolean
  readonly badge?: string
}

/** The day whose reward the next check-in brings. After the last day of the cycle, it is that last one every time. */
export function nextReward({ data, day_num }: DailyCheckIn): DailyCheckInDay | undefined {
  return data?.[day_num ?? 0] ?? data?.at(-1)
}

export function dailyCheckInStrip({ data, day_num, today_is_sign_in: hasCheckedIn }: DailyCheckIn): DayCard[] {
  const [cycle, streak] = [data ?? [], day_num ?? 0]
  const last = cycle.at(-1)
  // After the last day of the cycle, each further day brings the same reward as that one. The strip then ends with
  // cards for today and tomorrow, or only for tomorrow if today was the last day.
  const names = streak < cycle.length ? [] : hasCheckedIn && streak === cycle.length ? ['明日'] : ['今日', '明日']
  const days = [...cycle, ...(last ? names.map((name) => ({ ...last, name })) : [])]
  const next = streak < cycle.length ? streak : days.length - (hasCheckedIn ? 1 : 2)
  return days.map((day, place) => ({
    ...day,
    isAhead: place >= next,
    badge: place === next ? `${hasCheckedIn ? '明日' : '今日'}可领` : undefined,
  }))
}
