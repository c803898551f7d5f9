import { copyText } from '@/platform/outside/clipboard'
import { ToastUtil } from './ToastUtil'

/** Copies the text, tells the user, and returns whether it worked. */
export async function copyAndTell(text: string | undefined, told = '已复制内容到剪切板'): Promise<boolean> {
  const isCopied = !!text && (await copyText(text))
  ToastUtil.showToast(isCopied ? told : '复制失败')
  return isCopied
}
