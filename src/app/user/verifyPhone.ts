import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { loginOut, session } from '@/service/connection/session'
import { inTurn } from '../feedback/inTurn'
import { action } from '../state/action'

/** Asks the user for a phone number, as their account has none. If they refuse, they are logged out. */
export const verifyPhone = action(async () => {
  // Whoever is on the page where they give their phone number has been asked already.
  if (navigator.entries.value.some(({ name, isOpen }) => isOpen && name === '/me/phoneForceBind')) return
  const { token } = session
  const reply = await inTurn(async () => {
    if (token !== session.token) return undefined
    return ask({
      title: '手机号验证',
      content: '为了您的账户安全，请先验证您的手机号',
      confirm: '去验证',
      dismissible: false,
      persistent: true,
      outlivesPage: true,
    })
  })
  if (token !== session.token) return
  if (reply === 'confirm') void navigator.open('/me/phoneForceBind')
  if (reply !== 'cancel') return
  loginOut()
  void navigator.open('/login')
})
