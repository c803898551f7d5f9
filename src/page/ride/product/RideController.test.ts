import { beforeEach, expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import { shareContent } from '@/component/share/shareContent'
import type { RideAnswer } from '@/service/api/ride'
import { session } from '@/service/connection/session'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/ServiceAnswer'
import { pause } from '@/util/async/wait'
import { RideController } from './RideController'

vi.mock('@/service/MainService')
vi.mock('@/service/LogService')
vi.mock('@/app/user/findViewerId', () => ({ findViewerId: async () => 1 }))
vi.mock('@/component/share/shareContent', () => ({ shareContent: vi.fn() }))

const service = vi.mocked(MainService)
const toast = vi.spyOn(ToastUtil, 'showToast').mockReturnValue()

beforeEach(() => {
  service.isLogin.mockReturnValue(true)
})

const answerWith = (data: RideAnswer) => service.shipInfo.mockResolvedValue(ok(data))

async function open(data: RideAnswer) {
  answerWith(data)
  const started = startController(RideController, 7)
  await pause(0)
  return started
}

test.each<[RideAnswer]>([[[]], [null]])('a product that comes as %j is off sale', async (data) => {
  const { entry } = await open(data)
  expect(toast).toHaveBeenLastCalledWith('该内容已下线或删除')
  expect(entry.isOpen).toBe(false)
})

test('after a login above the page, the star is that of the user', async () => {
  const { page } = await open({ id: 7, is_favorite: false })
  answerWith({ id: 7, is_favorite: true })
  session.token = 'of the user'
  await vi.waitFor(() => expect(page.isFavourite).toBe(true))
})

test.each([
  [100, 80, 130, 110],
  [100, 0, 130, 0],
  [-1, -1, -1, -1],
])(
  'with a markup of 30 the prices %d and %d are shared as %d and %d',
  async (min_price, dis_min_price, lowPrice, reduced) => {
    const { page } = await open({ id: 7, covers: ['a.mp4', 'b.jpg'], min_price, dis_min_price, markup: 30 })
    page.toShare()
    expect(vi.mocked(shareContent).mock.lastCall?.[0]).toMatchObject({
      cover: 'b.jpg',
      lowPrice,
      dis_min_price: reduced,
    })
  },
)
