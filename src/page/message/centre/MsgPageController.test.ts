import { expect, test, vi } from 'vitest'
import { startController } from '@/app/state/testing'
import { Application } from '@/app/user/Application'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { pause } from '@/util/async/wait'
import { MsgPageController } from './MsgPageController'

vi.mock('@/service/MainService')
vi.mock('@/app/user/findViewerId', () => ({ findViewerId: () => new Promise(() => {}) }))

const ok = <Data>(data: Data) => ({ code: SUCCESS, message: null, data }) as const

test('the entries are in order before the user’s profile has loaded', async () => {
  vi.mocked(MainService).getLetterUsers.mockResolvedValue(ok({ total: 0, list: [] }))
  vi.mocked(MainService).msgIndex.mockResolvedValue(ok({ wallet: { num: 1, title: '', time: '2026-05-01 08:00:00' } }))
  const { page } = startController(MsgPageController)
  await pause(0)
  expect([page.index.state, page.listItems[0]?.title]).toEqual(['success', '钱包消息'])
})

test('a notice that comes while people look at the entries counts there, too', async () => {
  const count = (num: number) => vi.mocked(MainService).msgIndex.mockResolvedValue(ok({ star: { num } }))
  count(1)
  const { page } = startController(MsgPageController)
  await pause(0)
  count(2)
  Application.msgNum++
  const likes = () => page.index.data?.star?.num
  expect(likes()).toBe(1)
  await vi.waitFor(() => expect(likes()).toBe(2))
})
