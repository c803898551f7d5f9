import { beforeEach, expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import { downloadWithProgress, saveFile } from '@/platform/storage/download'
import { MoreDialogController } from './MoreDialogController'

vi.mock('@/platform/storage/download')

const FORM = 'https://files.example.com/form.png'
const toast = vi.spyOn(ToastUtil, 'showToast')

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(navigator, 'dialog').mockResolvedValue(undefined)
})

test('a document is saved as it came, also when it is a picture', async () => {
  const file = new File(['form'], 'form.png')
  vi.mocked(downloadWithProgress).mockResolvedValue(file)
  expect(await MoreDialogController.downloadFile(FORM)).toBe(true)
  expect(vi.mocked(saveFile).mock.lastCall?.[0]).toBe(file)
  expect(toast).toHaveBeenCalledExactlyOnceWith('下载成功')
})

test('a document that does not arrive is not called saved', async () => {
  vi.mocked(downloadWithProgress).mockRejectedValue(new Error('The server answered 404'))
  expect(await MoreDialogController.downloadFile(FORM)).toBe(false)
  expect(saveFile).not.toHaveBeenCalled()
  expect(toast).toHaveBeenCalledExactlyOnceWith('下载失败')
})
