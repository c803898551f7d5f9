/** The id of an option for each group, by the group's key. A choice leaves out the groups in which nothing is chosen. */
export type Combination = Readonly<Record<string, number | string | undefined>>

const isSame = (one: Combination[string], other: Combination[string]) => String(one) === String(other)

/** Whether something on sale has the option beside what is chosen in the other groups. */
export function canCombine(
  onSale: readonly Combination[],
  chosen: Combination,
  group: string | number,
  id: number,
): boolean {
  const wanted = Object.entries({ ...chosen, [group]: id }).filter(([, one]) => one !== undefined)
  return onSale.some((combination) => wanted.every(([key, one]) => isSame(combination[key], one)))
}

/** Whether every option of the combination is chosen. */
export const isChosenWhole = (combination: Combination, chosen: Combination): boolean =>
  Object.entries(combination).every(([key, id]) => isSame(chosen[key], id))
