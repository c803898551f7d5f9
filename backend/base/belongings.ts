import { Collection, type Row } from './store.ts'

export interface OfUser extends Row {
  readonly user_id: number
}

const beforeDeletion: ((user_id: number) => void)[] = []

/** `close` runs before an account is deleted. It ends what is under way, such as open orders, or refuses the deletion. */
export function beforeAccountDeletion(close: (user_id: number) => void): void {
  beforeDeletion.push(close)
}

const duringDeletion: ((user_id: number) => void)[] = []

/** `remove` deletes what an account leaves, where it isn't enough to delete its rows as `ofAccount` does. */
export function onAccountDeletion(remove: (user_id: number) => void): void {
  duringDeletion.push(remove)
}

/** Rows that are deleted with their account. */
export function ofAccount<Item extends OfUser>(name: string, seed?: () => Item[]): Collection<Item> {
  const rows = new Collection(name, seed)
  onAccountDeletion((user_id) => {
    for (const row of rows.list()) if (row.user_id === user_id) rows.remove(row)
  })
  return rows
}

interface WithDefault extends OfUser {
  readonly is_default: boolean
}

/** To be called with a row that was just saved: if it is now the default, no other row of its user stays it. */
export function keepOneDefault(rows: Pick<Collection<WithDefault>, 'list' | 'change'>, saved: WithDefault): void {
  const { id, user_id, is_default } = saved
  if (!is_default) return
  for (const other of rows.list({ user_id, is_default })) {
    if (other.id !== id) rows.change(other, { is_default: false })
  }
}

/** Rows that stay when their account is deleted: others see them, the law wants them, or a rule of their own decides. */
export function outlivesAccount<Item extends OfUser>(name: string, seed?: () => Item[]): Collection<Item> {
  return new Collection(name, seed)
}

/** Deletes all that belongs to an account but the account itself. */
export function deleteBelongings(user_id: number): void {
  for (const work of [...beforeDeletion, ...duringDeletion]) work(user_id)
}
