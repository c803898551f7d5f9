import { beforeEach, expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import { buildNumber } from '@/platform/phone/device'
import * as download from '@/platform/storage/download'
import * as MainService from '@/service/MainService'
import { NO_ANSWER, SUCCESS } from '@/service/model/ServiceAnswer'
import { canSave, saveForUser } from '@/ui/download/saveForUser'
import { downloadUpdate } from './downloadUpdate'
import { offerUpdate } from './offerUpdate'

vi.mock('@/service/MainService', () => ({ getVersion: vi.fn() }))
vi.mock('@/platform/storage/download', async (original) => ({
  ...(await original<typeof download>()),
  downloadWithProgress: vi.fn(),
}))
vi.mock('@/ui/download/saveForUser')
vi.mock('@/app/file/fetchPicture')
vi.mock('./UpdateSheet.vue', () => ({ default: {} }))

const sheet = vi.spyOn(navigator, 'sheet').mockResolvedValue(undefined)
const toast = vi.spyOn(ToastUtil, 'showToast').mockReturnValue()

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('location', new URL('http://localhost:6824/'))
})

test.each`
  answer                                                        | atStart             | onRequest           | isOffered
  ${{ code: SUCCESS, data: { version_code: buildNumber + 1 } }} | ${[]}               | ${[]}               | ${true}
  ${{ code: SUCCESS, data: { version_code: buildNumber } }}     | ${[]}               | ${['已是最新版本']} | ${false}
  ${{ code: SUCCESS, data: { version_code: null } }}            | ${[]}               | ${[]}               | ${false}
  ${{ code: NO_ANSWER, data: null }}                            | ${['检查版本失败']} | ${['检查版本失败']} | ${false}
`('$answer', async ({ answer, atStart, onRequest, isOffered }) => {
  vi.mocked(MainService.getVersion).mockResolvedValue(answer)
  await offerUpdate()
  expect(toast.mock.calls.flat()).toEqual(atStart)
  toast.mockClear()
  await offerUpdate({ tellsIfNewest: true })
  expect(toast.mock.calls.flat()).toEqual(onRequest)
  expect(sheet).toHaveBeenCalledTimes(isOffered ? 2 : 0)
})

test('two taps offer the new version once', async () => {
  const answer = { code: SUCCESS, data: { version_code: buildNumber + 1 }, message: null } as const
  vi.mocked(MainService.getVersion).mockResolvedValue(answer as never)
  await Promise.all([offerUpdate({ tellsIfNewest: true }), offerUpdate({ tellsIfNewest: true })])
  expect(sheet).toHaveBeenCalledOnce()
})

test('only a download that ended well reaches the user', async () => {
  const file = new File(['new'], 'mucheng.apk')
  vi.mocked(canSave).mockReturnValue(true)
  vi.mocked(download.downloadWithProgress).mockRejectedValueOnce(new Error('cut off')).mockResolvedValueOnce(file)
  const address = 'https://example.com/mucheng.apk'
  expect(await downloadUpdate(address, () => {})).toBe(false)
  expect(toast).toHaveBeenLastCalledWith('下载出错')
  expect(saveForUser).not.toHaveBeenCalled()
  expect(await downloadUpdate(address, () => {})).toBe(true)
  expect(saveForUser).toHaveBeenCalledExactlyOnceWith(file, 'mucheng.apk', '')
})

test.each([null, '', 'http://example.com/mucheng.apk', 'javascript:alert(1)'])('%s is no address', async (address) => {
  expect(await downloadUpdate(address, () => {})).toBe(false)
  expect(toast).toHaveBeenCalledExactlyOnceWith('更新地址异常')
  expect(download.downloadWithProgress).not.toHaveBeenCalled()
})
