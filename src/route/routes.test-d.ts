import type { EntryOf } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import { page } from './page'

/** Never run: the type check fails when one of these mistakes compiles. */
export async function mistakes(entry: EntryOf<'/packageInfo'>) {
  // @ts-expect-error: no such page
  void navigator.open('/packageInof', 1)
  // @ts-expect-error: it takes a number
  void navigator.open('/packageInfo', '1')
  // @ts-expect-error: it takes a number, with a query too
  void navigator.open('/packageInfo?fromRank=1')
  // @ts-expect-error: one of the two takes an argument
  void navigator.open(entry.isOpen ? '/packageInfo' : '/msg')
  // @ts-expect-error: it takes nothing
  void entry.replace('/msg', 1)
  // @ts-expect-error: no such page
  navigator.backTo('/nowhere')
  // @ts-expect-error: it has no result
  entry.close('cancelled')
  // @ts-expect-error: it has no result
  void ((await navigator.openForResult('/msg')) satisfies 'read')
  // @ts-expect-error: a page with an argument says what links may bring
  page<number>(() => Promise.resolve({}))
  void navigator.open('/packageInfo?fromRank=1', entry.argument)
}
