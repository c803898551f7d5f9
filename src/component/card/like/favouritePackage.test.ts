import { expect, test, vi } from 'vitest'
import * as MainService from '@/service/MainService'
import { FAILED, SUCCESS } from '@/service/model/BaseModel'
import { toggleFavouritePackage } from './favouritePackage'

vi.mock('@/service/MainService', () => ({ isLogin: () => true, likePackage: vi.fn() }))

test('a second tap while the first one runs sends nothing, and a failure changes nothing', async () => {
  const like = vi.mocked(MainService.likePackage)
  like.mockResolvedValueOnce({ code: SUCCESS, message: null, data: null })
  const taps = [toggleFavouritePackage(1, false), toggleFavouritePackage(1, false)]
  expect(await Promise.all(taps)).toEqual([true, false])
  expect(like).toHaveBeenCalledTimes(1)

  like.mockResolvedValueOnce({ code: FAILED, message: null, data: null })
  expect(await toggleFavouritePackage(1, true)).toBe(true)
})
