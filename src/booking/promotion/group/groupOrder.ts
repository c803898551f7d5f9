import type { Group } from '@/service/api/promotion'

/** The pages of tours and those of rides sort their groups a little differently: see `arrange`. */
export type GroupProduct = 'tour' | 'ride'

export const sizeOf = ({ users }: Group) => users?.length ?? 0

/**
 * Leaves out empty groups, and moves those that `goesFirst` picks to the front, in reverse order. The first group of the list is
 * never moved there: on a ride's page it stands between them and the others, on a tour's page at the end.
 */
function arrange(groups: readonly Group[], product: GroupProduct, goesFirst: (group: Group) => boolean): Group[] {
  const [first, ...later] = groups.filter(sizeOf)
  if (!first) return []
  const [front, back] = [later.filter(goesFirst).reverse(), later.filter((group) => !goesFirst(group))]
  return product === 'tour' ? [...front, ...back, first] : [...front, first, ...back]
}

/** The groups on the product's page: the full ones come first. Those without members aren't shown. */
export const panelOrder = (groups: readonly Group[], full: number, product: GroupProduct) =>
  arrange(groups, product, (group) => sizeOf(group) === full)

/** The groups in the sheet with all of them, sorted anew from the page's order: those with free places come first. */
export const listOrder = (groups: readonly Group[], full: number, product: GroupProduct) =>
  arrange(panelOrder(groups, full, product), product, (group) => sizeOf(group) < full)
