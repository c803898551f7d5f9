import { expect, test, vi } from 'vitest'
import { showable } from '@/platform/media/picture'
import { loadingBoxes } from '../feedback/LoadingUtil'
import { choosePictures } from './picker'

const photos = ['a.heic', 'b.heic'].map((name) => new File([], name))
vi.mock('@/platform/media/picker', () => ({ pickFiles: async () => photos }))
vi.mock('@/platform/media/picture')

test('no form can be sent while its photos are still written anew, one after the other', async () => {
  const written: (() => void)[] = []
  vi.mocked(showable).mockImplementation((photo) => new Promise((resolve) => written.push(() => resolve(photo))))
  const choice = choosePictures(9)
  for (const count of [1, 2]) {
    await vi.waitFor(() => expect(written).toHaveLength(count))
    expect(loadingBoxes.value).toHaveLength(1)
    written.at(-1)?.()
  }
  expect(await choice).toEqual(photos)
  expect(loadingBoxes.value).toEqual([])
})
