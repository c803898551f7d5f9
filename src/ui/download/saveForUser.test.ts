import { expect, test, vi } from 'vitest'
import { askWith } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { saveFile } from '@/platform/storage/download'
import BaseDialog from '@/ui/overlay/BaseDialog.vue'
import HeldPicture from './HeldPicture.vue'
import { saveForUser } from './saveForUser'

vi.mock('@/platform/storage/download')
askWith(BaseDialog)

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X)'

test.each`
  browser                              | onHomeScreen | refusal              | type                 | way
  ${'Mozilla/5.0 (Linux; Android 16)'} | ${false}     | ${undefined}         | ${'image/png'}       | ${'download'}
  ${IPHONE}                            | ${false}     | ${'AbortError'}      | ${'image/png'}       | ${'menu'}
  ${IPHONE}                            | ${false}     | ${'NotAllowedError'} | ${'image/png'}       | ${HeldPicture}
  ${IPHONE}                            | ${false}     | ${undefined}         | ${'application/pdf'} | ${'download'}
  ${IPHONE}                            | ${true}      | ${undefined}         | ${'application/pdf'} | ${'menu'}
  ${IPHONE}                            | ${true}      | ${'NotAllowedError'} | ${'application/pdf'} | ${'download'}
  ${`${IPHONE} MicroMessenger/8.0`}    | ${false}     | ${undefined}         | ${'image/png'}       | ${HeldPicture}
  ${`${IPHONE} MicroMessenger/8.0`}    | ${false}     | ${undefined}         | ${'application/pdf'} | ${BaseDialog}
`('$browser saves $type', async ({ browser, onHomeScreen, refusal, type, way }) => {
  const ways: unknown[] = []
  const share = async () => {
    if (refusal) throw new DOMException('', refusal)
  }
  vi.stubGlobal('navigator', { userAgent: browser, canShare: () => true, share })
  vi.stubGlobal('matchMedia', () => ({ matches: onHomeScreen }))
  vi.mocked(saveFile).mockImplementation(() => void ways.push('download'))
  vi.spyOn(navigator, 'dialog').mockImplementation(async (view: unknown) => void ways.push(view))

  const words = await saveForUser(new Blob([], { type }), 'file', '保存成功')
  expect(ways).toEqual(way === 'menu' ? [] : [way])
  expect(words).toBe(way === 'download' ? '保存成功' : '')
})
