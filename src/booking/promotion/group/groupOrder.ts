import type { Group } from '@/service/api/promotion'

/** The pages of tours and those of rides order their groups a little differently. */
export type GroupManner = 'tour' | 'ride'

export const sizeOf = ({ users }: Group) => users?.length ?? 0

/** Each group goes to the front or to the back in its turn; on a tour's page the very first one stays the last. */
function arrange(groups: readonly Group[], manner: GroupManner, goesFirst: (group: Group) => boolean): Group[] {
  const [first, ...later] = groups.filter(sizeOf)
  if (!first) return []
  const [front, back] = [later.filter(goesFirst).reverse(), later.filter((group) => !goesFirst(group))]
  return manner === 'tour' ? [...front, ...back, first] : [...front, first, ...back]
}

/** On the page the full ones lead. Those without members aren't shown. */
export const panelOrder = (groups: readonly Group[], full: number, manner: GroupManner) =>
  arrange(groups, manner, (group) => sizeOf(group) === full)

/** In the list of all, which is made from the page's, the open ones lead. */
export const listOrder = (groups: readonly Group[], full: number, manner: GroupManner) =>
  arrange(panelOrder(groups, full, manner), manner, (group) => sizeOf(group) < full)
