import { expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import { startController } from '@/navigation/testing'
import { isLogin } from '@/service/session'
import { VideoPageController } from './VideoPageController'

vi.mock('@/service/session', () => ({ isLogin: vi.fn() }))

test('the liked videos need a login, and each feed is told while its tab is the current one', () => {
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  const { page } = startController(VideoPageController)
  const heard: string[] = []
  for (const feed of [0, 1])
    page.feeds[feed] = {
      videoPause: () => heard.push(`pause ${feed} on ${page.currentTab}`),
      videoRestore: () => heard.push(`restore ${feed} on ${page.currentTab}`),
    }

  page.choose(1)
  expect(open).toHaveBeenCalledExactlyOnceWith('/login')
  expect([page.currentTab, heard]).toEqual([0, []])

  vi.mocked(isLogin).mockReturnValue(true)
  for (const tab of [1, 1, 0]) page.choose(tab)
  expect(heard).toEqual(['pause 0 on 0', 'restore 1 on 1', 'pause 1 on 1', 'restore 0 on 0'])
})
