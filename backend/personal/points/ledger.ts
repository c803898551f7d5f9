import { refuse } from '../../base/endpoint.ts'
import { type Account, accounts } from '../../base/people.ts'
import { moment } from '../../base/time.ts'
import type { Entry } from './seed/history.ts'
import { ledger, nextId } from './store.ts'

type Booking = Pick<Entry, 'source' | 'amount'> & Partial<Pick<Entry, 'id' | 'name'>>

/** All changes of an account's points go through here. */
export function book(account: Account, { source, amount, name = '', id = nextId() }: Booking): Entry {
  const { points: after } = accounts.change(account, ({ points }) => ({ points: points + amount }))
  if (after < 0) refuse('积分不足')
  return ledger.add({ user_id: account.id, source, name, amount, after, created_at: moment() }, id)
}
