import { expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { FAILED, SUCCESS } from '@/service/model/BaseModel'
import { writeComment } from './writeComment'

vi.mock('@/app/user/requireLogin', () => ({ requireLogin: () => true }))
vi.mock('./CommentInput.vue', () => ({ default: {} }))
vi.spyOn(ToastUtil, 'showToast').mockReturnValue()

test('what was refused stands in the field again, on its own page alone', async () => {
  const place = vi.spyOn(navigator, 'top', 'get')
  const sheet = vi.spyOn(navigator, 'sheet').mockResolvedValue('明年还来' as never)
  const [note, other] = [{}, {}] as Entry[]
  const write = (page: Entry | undefined, code: typeof SUCCESS | typeof FAILED) => {
    place.mockReturnValue(page)
    return writeComment(async () => ({ code, message: null, data: null }) as never)
  }
  const drafts = () => sheet.mock.calls.map(([, given]) => given)

  expect(await write(note, FAILED)).toBe(false)
  await write(other, SUCCESS)
  expect(await write(note, SUCCESS)).toBe(true)
  await write(note, SUCCESS)
  expect(drafts()).toEqual([undefined, undefined, '明年还来', undefined].map((draft) => ({ draft })))
})
