import { preferences } from '@/platform/storage/preferences'
import { findViewerId } from './findViewerId'

// The phone's copy of the switch for private letters, one for each user.
const keyOf = (user_id: number) => `privateLetterRemind_${user_id}`

/** On until it is switched off. */
export async function readLetterReminder(): Promise<boolean> {
  const key = keyOf(await findViewerId())
  return preferences.getText(key) === undefined || preferences.getFlag(key)
}

export async function keepLetterReminder(isOn: boolean): Promise<void> {
  const user_id = await findViewerId()
  if (user_id) preferences.set(keyOf(user_id), isOn)
}

/** For a deleted account. */
export const forgetLetterReminder = (user_id: number) => preferences.remove(keyOf(user_id))
