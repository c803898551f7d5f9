import { expect, test } from 'vitest'
import { shortRankingName } from '../label/rankingName'
import { starAt } from '../label/starAt'
import { cropOf } from './cropOf'

test('a card takes its crop of the picture, or the last where there are fewer', () => {
  const crops = [{ url: 'a' }, { url: 'b' }, { url: 'c' }]
  expect(cropOf(crops, 1)).toBe('b')
  expect(cropOf(crops.slice(0, 2), 2)).toBe('b')
  expect(cropOf([], 2)).toBeUndefined()
})

test.each([
  [3.5, 'full full full half empty'],
  [4, 'full full full full empty'],
  [4.1, 'full full full full half'],
  [0, 'empty empty empty empty empty'],
])('a score of %s shows %s', (score, stars) => {
  expect([0, 1, 2, 3, 4].map((place) => starAt(score, place)).join(' ')).toBe(stars)
})

test('a ranking is named with at most twenty characters', () => {
  const name = '第一次带孩子出国玩的家庭最喜欢的海岛榜单'
  expect(shortRankingName(name)).toBe(name)
  expect(shortRankingName(`${name}二`)).toBe(`${name}...`)
})
