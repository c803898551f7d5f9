import { ToastUtil } from '@/app/feedback/ToastUtil'
import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { offerFile } from '@/platform/outside/share'
import { hasTabs, isOnIPhone, takesDownloads } from '@/platform/phone/browser'
import { saveFile } from '@/platform/storage/download'
import HeldPicture from './HeldPicture.vue'

const IN_A_BROWSER = {
  title: '这里不能下载文件',
  content: '请点右上角“…”，\n在浏览器中打开后下载',
  confirm: '知道了',
  hideCancel: true,
}

/** A phone shows its menu only soon after a tap, and a download can take longer: then this question brings another tap. */
const READY = { title: '文件已下载', confirm: '保存' }

/** Whether a file with this ending can be saved here. If not, people are told what to do before they download it in vain. */
export function canSave(address: string): boolean {
  if (takesDownloads() || !/\.(?!png|jpe?g|gif|webp)\w+$/i.test(address)) return true
  void ask(IN_A_BROWSER)
  return false
}

/**
 * Hands a file to the user, and returns whether they have it. Where the browser downloads it, `words` say so. Browsers inside
 * other apps have no downloads. An iPhone would put a picture among the files, and hardly lets an app on its home screen
 * download at all: in both cases the phone's own menu saves it.
 */
export async function saveForUser(content: Blob, name: string, words: string): Promise<boolean> {
  const file = new File([content], name, { type: content.type })
  const isPicture = file.type.startsWith('image/')
  const hasMenu = isOnIPhone() && takesDownloads() && (isPicture || !hasTabs())
  let isSaved = hasMenu ? await offerFile(file) : undefined
  if (hasMenu && !isPicture) isSaved ??= (await ask(READY)) === 'confirm' && (await offerFile(file))
  if (isSaved !== undefined) return isSaved
  if (isPicture && (hasMenu || !takesDownloads())) {
    void navigator.dialog(HeldPicture, { picture: file })
    return true
  }
  if (!takesDownloads()) {
    void ask(IN_A_BROWSER)
    return false
  }
  saveFile(file, name)
  ToastUtil.showToast(words)
  return true
}
