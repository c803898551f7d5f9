import { expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { askWith } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { saveFile } from '@/platform/storage/download'
import BaseDialog from '@/ui/overlay/BaseDialog.vue'
import HeldPicture from './HeldPicture.vue'
import { canSave, saveForUser } from './saveForUser'

vi.mock('@/platform/storage/download')
askWith(BaseDialog)

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X)'
const WECHAT = `${IPHONE} MicroMessenger/8.0`
const ANDROID = 'Mozilla/5.0 (Linux; Android 16)'

test.each`
  browser                             | onHomeScreen | refusals               | type                 | ways                            | isDone
  ${ANDROID}                          | ${false}     | ${[]}                  | ${'image/png'}       | ${['download']}                 | ${true}
  ${`${ANDROID} MQQBrowser/15.1`}     | ${false}     | ${[]}                  | ${'image/png'}       | ${['download']}                 | ${true}
  ${`${ANDROID} MQQBrowser/6 QQ/9.1`} | ${false}     | ${[]}                  | ${'image/png'}       | ${[HeldPicture]}                | ${true}
  ${`${ANDROID} AlipayClient/10.6`}   | ${false}     | ${[]}                  | ${'application/pdf'} | ${[BaseDialog]}                 | ${false}
  ${IPHONE}                           | ${false}     | ${[]}                  | ${'image/png'}       | ${['menu']}                     | ${true}
  ${IPHONE}                           | ${false}     | ${['AbortError']}      | ${'image/png'}       | ${['menu']}                     | ${false}
  ${IPHONE}                           | ${false}     | ${['NotAllowedError']} | ${'image/png'}       | ${['menu', HeldPicture]}        | ${true}
  ${IPHONE}                           | ${false}     | ${[]}                  | ${'application/pdf'} | ${['download']}                 | ${true}
  ${IPHONE}                           | ${true}      | ${[]}                  | ${'application/pdf'} | ${['menu']}                     | ${true}
  ${IPHONE}                           | ${true}      | ${['NotAllowedError']} | ${'application/pdf'} | ${['menu', BaseDialog, 'menu']} | ${true}
  ${WECHAT}                           | ${false}     | ${[]}                  | ${'image/png'}       | ${[HeldPicture]}                | ${true}
  ${WECHAT}                           | ${false}     | ${[]}                  | ${'application/pdf'} | ${[BaseDialog]}                 | ${false}
`('$browser saves $type', async ({ browser, onHomeScreen, refusals, type, ways, isDone }) => {
  const taken: unknown[] = []
  const share = async () => {
    taken.push('menu')
    const refusal = refusals.shift()
    if (refusal) throw new DOMException('', refusal)
  }
  vi.stubGlobal('navigator', { userAgent: browser, canShare: () => true, share })
  vi.stubGlobal('matchMedia', () => ({ matches: onHomeScreen }))
  vi.mocked(saveFile).mockImplementation(() => void taken.push('download'))
  vi.spyOn(navigator, 'dialog').mockImplementation(async (view: unknown) => {
    taken.push(view)
    return 'confirm' as never
  })

  const toast = vi.spyOn(ToastUtil, 'showToast').mockClear()
  expect([await saveForUser(new Blob([], { type }), 'file', '保存成功'), taken]).toEqual([isDone, ways])
  expect(toast.mock.calls).toEqual(taken.includes('download') ? [['保存成功']] : [])
})

test.each([
  ['https://a.example/visa/form.docx', WECHAT, false],
  ['https://a.example/visa/form.JPG', WECHAT, true],
  ['https://a.example/visa/form', WECHAT, true],
  ['https://a.example/visa/form.docx', IPHONE, true],
])('before %s is downloaded, it is clear whether it can be saved', (address, userAgent, isSaved) => {
  const dialog = vi.spyOn(navigator, 'dialog').mockClear().mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { userAgent })
  expect([canSave(address), dialog.mock.calls.length]).toEqual([isSaved, isSaved ? 0 : 1])
})
