import type { PointsTask } from '@/service/api/points'

/** Whether the task has a reward that the user hasn't collected yet. */
export function getTaskStatus({ comp, curr, t_count, rc }: PointsTask): boolean {
  const completions = t_count ? Math.trunc((curr ?? 0) / t_count) : 0
  return comp === 1 || completions > (rc ?? 0)
}

export const getTaskTitle = ({ name, curr, t_count }: PointsTask): string =>
  (name ?? '').replaceAll('$c', String(curr ?? 0)).replaceAll('$m', String(t_count ?? 0))
