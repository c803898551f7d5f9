import { expect, test, vi } from 'vitest'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/BaseModel'
import { Comments } from './Comments'

vi.mock('@/service/MainService')
vi.mock('@/component/comment/writeComment', () => ({ writeComment: async () => true }))

test('a reply on a later page leaves the reader there', async () => {
  vi.mocked(MainService.strategyComments).mockImplementation(async ({ page }) =>
    ok({ total: 4, result: [{ id: 2 * page }, { id: 2 * page + 1 }] }),
  )
  const comments = new Comments('note', 8)
  await comments.list.refresh()
  await comments.list.more()
  await comments.sendReply({ id: 5 })
  expect(comments.list.items.map(({ id }) => id)).toEqual([2, 3, 4, 5])
})
