import { Drafts } from '@/app/file/Drafts'
import { forgetLetterReminder } from '@/app/user/letterReminder'
import { forgetLetters } from '@/component/chat/storedMessages'

/** Takes from the phone what a logout leaves there for the account's next login. */
export async function forgetAccount(userId: number): Promise<void> {
  forgetLetters(userId)
  forgetLetterReminder(userId)
  // Where the phone has no database, there are no drafts.
  await Drafts.removeAll(userId).catch(() => {})
}
