import { watch } from 'vue'
import { session } from '@/service/connection/session'

/**
 * `reload` runs after each login and logout. For what depends on the user, such as stars and hearts: a visitor can log in above
 * any page, and the shell's tabs stay open at a logout. It ends with the controller or component that asks.
 */
export function whenUserChanges(reload: () => unknown): void {
  watch(
    () => session.token,
    () => void reload(),
  )
}
