import { watch } from 'vue'
import { session } from '@/service/connection/session'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'

/**
 * For what depends on who is looking, such as stars and hearts: a visitor can log in above any page, and the shell's tabs
 * outlast their user. It ends with the controller or component that asks.
 */
export function whenUserChanges(reload: () => unknown): void {
  watch(
    () => session.token,
    () => void reload(),
  )
}

/** What an answer brings; nothing when it failed, or when the user who asked isn't the one who is here now. */
export async function forCurrentUser<T>(answer: Promise<BaseModel<T>>): Promise<T | undefined> {
  const { token } = session
  const model = await answer
  return model.code === SUCCESS && token === session.token ? model.data : undefined
}
