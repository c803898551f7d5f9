import { expect, test } from 'vitest'
import { GpsUtil } from './gps'

test('converts a position on Hainan', () => {
  expect(GpsUtil.bd09ToGcj02(18.25, 109.5).map(GpsUtil.retain6)).toEqual([18.244309, 109.493444])
  expect(GpsUtil.bd09ToGps84(18.25, 109.5)).toEqual([18.245956, 109.489307])
})

test('leaves positions abroad where they are', () => {
  expect(GpsUtil.gcj02ToGps84(48.85, 2.35)).toEqual([48.85, 2.35])
})
