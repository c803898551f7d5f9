import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { offerFile } from '@/platform/outside/share'
import { hasTabs, isInWeChat, isOnIPhone } from '@/platform/phone/browser'
import { saveFile } from '@/platform/storage/download'
import HeldPicture from './HeldPicture.vue'

const IN_A_BROWSER = {
  title: '微信里不能下载文件',
  content: '请点右上角“…”，\n在浏览器中打开后下载',
  confirm: '知道了',
  hideCancel: true,
}

/**
 * Hands a file to the user, and returns what is left to tell them: the given words where it has become a download. WeChat
 * takes none. An iPhone would put a picture among the files, and hardly lets an app on its home screen download at all:
 * there the phone's own menu saves it, if the tap isn't too long ago.
 */
export async function saveForUser(content: Blob, name: string, words: string): Promise<string> {
  const file = new File([content], name, { type: content.type })
  const isPicture = file.type.startsWith('image/')
  const hasMenu = isOnIPhone() && !isInWeChat() && (isPicture || !hasTabs())
  if (hasMenu && (await offerFile(file))) return ''
  if (isPicture && (hasMenu || isInWeChat())) {
    void navigator.dialog(HeldPicture, { picture: file })
    return ''
  }
  if (isInWeChat()) {
    void ask(IN_A_BROWSER)
    return ''
  }
  saveFile(file, name)
  return words
}
