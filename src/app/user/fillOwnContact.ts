import { watch } from 'vue'
import { Application } from './Application'

/**
 * Begins a form's fields for a name and a number with the user's own. The profile may come later than the form, as after
 * a login on a slow line: then it fills what nobody has touched. It ends with the controller that asks.
 */
export function fillOwnContact<Field extends string>(form: Record<Field, string>, name: Field, phone: Field): void {
  if (!Application.userInfo.user_id) void Application.bindLoginInfo()
  watch(
    () => ({ [name]: Application.userInfo.nickname ?? '', [phone]: Application.userInfo.phone ?? '' }),
    (own, before) => {
      for (const field of [name, phone]) if (form[field] === (before?.[field] ?? '')) form[field] = own[field] ?? ''
    },
    { immediate: true },
  )
}
