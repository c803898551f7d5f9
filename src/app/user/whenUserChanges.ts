import { watch } from 'vue'
import { session } from '@/service/connection/session'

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
