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

/** The menu comes up soon after a tap only, and a download can take longer. */
const READY = { title: '文件已下载', confirm: '保存' }

/** Whether a file can be saved here, by its ending. If not, people read what to do, before it is downloaded in vain. */
export function canSave(address: string): boolean {
  if (takesDownloads() || !/\.(?!png|jpe?g|gif|webp)\w+$/i.test(address)) return true
  void ask(IN_A_BROWSER)
  return false
}

/**
 * Hands a file to the user, and returns whether they have it; the given words tell of a download. Browsers inside other apps
 * take none. An iPhone would put a picture among the files, and hardly lets an app on its home screen download at all: there
 * the phone's own menu saves it.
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
