import { expect, test } from 'vitest'
import { areasAtTurn, tilesOf } from './layout'

const areas = (count: number) => Array.from({ length: count }, (_, place) => place)

test('the tiles fill only whole parts of their grid', () => {
  expect(areas(9).map((count) => tilesOf(areas(count)).length)).toEqual([0, 1, 1, 1, 3, 3, 6, 6, 6])
})

test.each([
  [10, ['0123', '4567', '89', '0123']],
  [8, ['0123', '4567', '0123', '4567']],
  [0, ['', '', '', '']],
])('a country with %i areas shows them four by four, and round again', (count, groups) => {
  expect(areas(4).map((turn) => areasAtTurn(areas(count), turn).join(''))).toEqual(groups)
})
