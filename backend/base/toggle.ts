import type { Call } from './endpoint.ts'
import type { Collection, Row } from './store.ts'

/**
 * Answers a tap on a heart, a star or a switch: adds a row or removes it, as `is_on` says, and returns whether it was turned
 * on just now. Apps that don't send `is_on` want the other state. `isOn` is false where a row means "off": muted notices.
 */
export function toggle<Item extends Row>(
  { text }: Call,
  rows: Collection<Item>,
  row: Omit<Item, 'id'>,
  isOn = true,
): boolean {
  const known = rows.first(row as Partial<Item>)
  const was = known ? isOn : !isOn
  if (text('is_on', String(!was)) === String(was)) return false
  if (known) rows.remove(known)
  else rows.add(row)
  return !was
}
