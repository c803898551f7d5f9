import type { Collection, Row } from './store.ts'

type Belongings = Pick<Collection<Row & { readonly user_id: number }>, 'list' | 'remove'>

const closing: ((user_id: number) => void)[] = []

/** For what ends with an account, such as its open orders, or forbids its end: then it refuses. */
export function beforeAccountGoes(close: (user_id: number) => void): void {
  closing.push(close)
}

const forgetting: ((user_id: number) => void)[] = []

/** For account data that needs more than deleting its rows. */
export function whenAccountGoes(forget: (user_id: number) => void): void {
  forgetting.push(forget)
}

/** For rows that belong to an account: they go with it. */
export function ofAccount<Rows extends Belongings>(rows: Rows): Rows {
  whenAccountGoes((user_id) => {
    for (const row of rows.list({ user_id })) rows.remove(row)
  })
  return rows
}

export function forgetAccount(user_id: number): void {
  for (const work of [...closing, ...forgetting]) work(user_id)
}
