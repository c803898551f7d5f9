import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { offerFile } from '@/platform/outside/share'
import { isInWeChat, isOnIPhone } from '@/platform/phone/browser'
import { saveFile } from '@/platform/storage/download'
import HeldPicture from './HeldPicture.vue'

/**
 * Hands a file to the user, and returns what is left to tell them: the given words where it has become a download. WeChat
 * takes none, and an iPhone would put a picture among the files: there people take it into the album themselves.
 */
export async function saveForUser(content: Blob, name: string, words: string): Promise<string> {
  const isPicture = content.type.startsWith('image/')
  if (isPicture && (isInWeChat() || isOnIPhone())) {
    const file = new File([content], name, { type: content.type })
    if (isInWeChat() || !(await offerFile(file))) void navigator.dialog(HeldPicture, { picture: file })
    return ''
  }
  if (isInWeChat()) {
    void ask({
      title: '微信里不能下载文件',
      content: '请点右上角“…”，\n在浏览器中打开后下载',
      confirm: '知道了',
      hideCancel: true,
    })
    return ''
  }
  saveFile(content, name)
  return words
}
