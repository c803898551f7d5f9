import { expect, test } from 'vitest'
import { outsidePictures, previewOf } from './albums'

const group = (title_en: string, length: number) => ({ title_en, urls: Array.from({ length }, (_, n) => title_en + n) })

test.each([
  [[group('Hotel Exterior', 4), group('大堂', 5), group('外观', 3)], 7],
  [[group('外观', 6), group('外观', 2)], 6],
  [[group('大堂', 2)], 0],
])('the header takes whole groups from outside until it has six (%#)', (covers, count) => {
  expect(outsidePictures(covers)).toHaveLength(count)
})

test('the viewer begins at the tapped picture among all that are listed', () => {
  const { urls, index, title } = previewOf([group('A', 3), { title_en: '空' }, group('B', 2)], 2, 1)
  expect([urls.length, urls[index], title]).toEqual([5, 'B1', 'B'])
})
