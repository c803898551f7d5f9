import { Drafts } from '@/app/file/Drafts'
import { forgetLetterReminder } from '@/app/user/letterReminder'
import { forgetLetters } from '@/component/chat/storedMessages'

/** After an account was deleted: removes from the phone what a logout would keep for the same user's next login. */
export async function forgetAccount(userId: number): Promise<void> {
  forgetLetters(userId)
  forgetLetterReminder(userId)
  // This fails where the phone has no database, but then there are no drafts either.
  await Drafts.removeAll(userId).catch(() => {})
}
