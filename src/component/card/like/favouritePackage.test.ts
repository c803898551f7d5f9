import { expect, test, vi } from 'vitest'
import * as MainService from '@/service/MainService'
import { noAnswer, ok } from '@/service/model/BaseModel'
import { toggleFavouritePackage } from './favouritePackage'

vi.mock('@/service/MainService', () => ({ isLogin: () => true, likePackage: vi.fn() }))

test('a second tap while the first one runs sends nothing, and a failure changes nothing', async () => {
  const like = vi.mocked(MainService.likePackage)
  like.mockResolvedValueOnce(ok(null))
  const taps = [toggleFavouritePackage(1, () => false), toggleFavouritePackage(1, () => false)]
  expect(await Promise.all(taps)).toEqual([true, false])
  expect(like).toHaveBeenCalledTimes(1)

  like.mockResolvedValueOnce(noAnswer())
  expect(await toggleFavouritePackage(1, () => true)).toBe(true)
})
