import { expect, test } from 'vitest'
import { randomList, randomTopList } from './list'

test('takes from both ends, keeps what is pinned at the head', () => {
  const orders = new Set(Array.from({ length: 200 }, () => randomList([1, 2, 3]).join('')))
  expect([...orders].sort()).toEqual(['123', '132', '312', '321'])
  const [first, second] = randomTopList([{ is_top: 1, id: 'A' }, { is_top: 1, id: 'B' }, { id: 'C' }, { id: 'D' }])
  expect([first?.id, second?.id]).toEqual(['A', 'B'])
})
