import { beforeEach, expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import { requestPermission } from '@/platform/phone/permissions'
import { downloadWithProgress } from '@/platform/storage/download'
import { DownloadUtil } from './DownloadUtil'
import { canSave, saveForUser } from './saveForUser'

vi.mock('@/platform/storage/download')
vi.mock('@/platform/phone/permissions')
vi.mock('./saveForUser')

const FORM = 'https://files.example.com/form.png'
const toast = vi.spyOn(ToastUtil, 'showToast')

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(navigator, 'dialog').mockResolvedValue(undefined)
  vi.mocked(canSave).mockReturnValue(true)
  vi.mocked(saveForUser).mockResolvedValue(true)
})

test('a document is saved as it came, also when it is a picture', async () => {
  const file = new File(['form'], 'form.png')
  vi.mocked(downloadWithProgress).mockResolvedValue(file)
  expect(await DownloadUtil.downloadFile(FORM)).toBe(true)
  expect(saveForUser).toHaveBeenCalledExactlyOnceWith(file, 'form.png', '下载成功')
})

test('a document that does not arrive is not called saved', async () => {
  vi.mocked(downloadWithProgress).mockRejectedValue(new Error('The server answered 404'))
  expect(await DownloadUtil.downloadFile(FORM)).toBe(false)
  expect(saveForUser).not.toHaveBeenCalled()
  expect(toast).toHaveBeenCalledExactlyOnceWith('下载失败')
})

test('the progress goes as soon as the file is there, before the phone asks for its permission', async () => {
  vi.mocked(downloadWithProgress).mockResolvedValue(new File(['clip'], 'clip.mp4'))
  vi.mocked(requestPermission).mockImplementation(async () => {
    const [, props] = vi.mocked(navigator.dialog).mock.lastCall ?? []
    expect(props).toMatchObject({ download: { isOver: true } })
    return false
  })
  await DownloadUtil.downloadImage('https://files.example.com/clip.mp4')
  expect(toast).toHaveBeenCalledExactlyOnceWith('权限拒绝')
})
