import { Collection, type Row } from './store.ts'

export interface OfUser extends Row {
  readonly user_id: number
}

const closing: ((user_id: number) => void)[] = []

/** `close` runs before an account is deleted. It ends what is under way, such as open orders, or refuses the deletion. */
export function beforeAccountGoes(close: (user_id: number) => void): void {
  closing.push(close)
}

const forgetting: ((user_id: number) => void)[] = []

/** `forget` removes what a deleted account leaves, where it isn't enough to delete its rows as `ofAccount` does. */
export function whenAccountGoes(forget: (user_id: number) => void): void {
  forgetting.push(forget)
}

/** Rows that are deleted with their account. */
export function ofAccount<Item extends OfUser>(name: string, seed?: () => Item[]): Collection<Item> {
  const rows = new Collection(name, seed)
  whenAccountGoes((user_id) => {
    for (const row of rows.list()) if (row.user_id === user_id) rows.remove(row)
  })
  return rows
}

/** Rows that stay when their account is deleted: others see them, the law wants them, or a rule of their own decides. */
export function outlivesAccount<Item extends OfUser>(name: string, seed?: () => Item[]): Collection<Item> {
  return new Collection(name, seed)
}

export function forgetAccount(user_id: number): void {
  for (const work of [...closing, ...forgetting]) work(user_id)
}
