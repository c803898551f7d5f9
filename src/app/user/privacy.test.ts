import { expect, test } from 'vitest'
import { isOpen } from './privacy'

test.each([
  ['work_status', {}, false],
  ['work_status', { work_status: 1 }, true],
  ['work_status', { work_status: 2, is_follow: 1, is_fans: 1 }, false],
  ['work_status', { work_status: 3, is_follow: 0, is_fans: 1 }, true],
  ['who_status', { who_status: 3, is_follow: 0, is_fans: 0 }, false],
  ['coll_status', { coll_status: 3, is_follow: 1, is_fans: 1 }, false],
  ['is_open_fans', { is_open_fans: 3, is_follow: 1 }, true],
  ['is_open_fans', { is_open_fans: 3, is_fans: 1 }, false],
] as const)('%s of %j lets the viewer in: %s', (key, values, expected) => {
  expect(isOpen({ id: 1, ...values }, key)).toBe(expected)
})
