import { preferences } from '@/platform/storage/preferences'
import { findViewerId } from './findViewerId'

// Whether the app reminds the user of private letters. This is the phone's copy of a setting at the back end.
const keyOf = (user_id: number) => `privateLetterRemind_${user_id}`

/** The reminder is on until the user switches it off. */
export async function readLetterReminder(): Promise<boolean> {
  const key = keyOf(await findViewerId())
  return preferences.getText(key) === undefined || preferences.getFlag(key)
}

export async function keepLetterReminder(isOn: boolean): Promise<void> {
  const user_id = await findViewerId()
  if (user_id) preferences.set(keyOf(user_id), isOn)
}

/** Called when the user deletes their account. */
export const deleteLetterReminder = (user_id: number) => preferences.remove(keyOf(user_id))
