import { expect, test } from 'vitest'
import { momentAt, zone } from './time.ts'

test('the back end lives in China, wherever it runs', () => {
  expect(zone()).toBe('+08:00')
  expect(momentAt(Date.UTC(2026, 0, 1, 16))).toBe('2026-01-02 00:00:00')
})
