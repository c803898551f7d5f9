// What the notice on the deletion page (content/app/seed/agreement) promises.

import { deleteBelongings } from '../../base/belongings.ts'
import { type Account, accounts, NEWCOMER } from '../../base/people.ts'
import { eraseTraces } from '../../base/store.ts'
import { eraseFiles } from '../file/index.ts'
import { changeProfile } from '../profile/privacy.ts'

/** Its tokens are refused from now on; its number, its address and its outside accounts are free again. */
export function deleteAccount(account: Account): void {
  deleteBelongings(account.id)
  // Its privacy values stay, or the notes that they hide would show.
  changeProfile(account.id, { summary: '', background_img: '' })
  accounts.change(account, { ...NEWCOMER, nickname: '已注销用户', deleted: true, disabled: true })
  eraseFiles(account)
  eraseTraces()
}
