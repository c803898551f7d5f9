import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { loginOut, session } from '@/service/connection/session'
import { pause } from '@/util/async/wait'
import { ToastUtil } from '../feedback/ToastUtil'
import { action } from '../state/action'
import { hasUnsentText } from '../state/UnsentText'

/**
 * To be called when the back end no longer accepts the login. Users who are in the middle of something log in again on a page
 * above it, and then go on. Those who leave the login page instead go on as visitors.
 */
export const renewLogin = action(async (words: string) => {
  const { token } = session
  // The page whose request was refused may show a toast now. The one below comes after it, and takes its place.
  await pause(0)
  const open = navigator.entries.value.filter(({ isOpen }) => isOpen)
  const hasUnsavedInput = navigator.hasUnsavedInput || hasUnsentText()
  const isStillOut = () => token === session.token
  ToastUtil.showToast(words)
  // After a reload the login page may be open already.
  if (open.length > 1 || hasUnsavedInput)
    await (open.find(({ name }) => name === '/login')?.result ?? navigator.open('/login'))
  while (isStillOut() && hasUnsavedInput) {
    // The question lies on another login page, which covers what the user was writing: somebody else may hold the phone now.
    const hasLeft = navigator.open('/login')
    if (await givesUp()) break
    await hasLeft
  }
  if (isStillOut()) loginOut()
})

const givesUp = async () =>
  (await ask({
    title: '还没有重新登录',
    content: '登录后可以接着填写，离开则不保留未提交的内容',
    cancel: '离开',
    confirm: '去登录',
    dismissible: false,
  })) === 'cancel'
