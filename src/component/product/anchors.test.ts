import { expect, test } from 'vitest'
import { sectionAt } from './anchors'

test.each([
  [-20, 0],
  [700, 0],
  [900, 0],
  [901, 1],
  [5000, 2],
])('scrolled by %i, tab %i is chosen', (scrolled, tab) => {
  expect(sectionAt([700, 900, 1500], scrolled)).toBe(tab)
})
