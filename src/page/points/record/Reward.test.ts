import { expect, test } from 'vitest'
import type { PointsOrder } from '@/service/api/points'
import { rewardOfOrder } from './Reward'

test.each([
  [[], true],
  [null, true],
  [[{ id: 2 }], false],
])('a prize with the rewards %j has a parcel of its own: %s', (child, hasParcel) => {
  const pack = { id: 1, child: [{ id: 3, child }] } as PointsOrder
  expect(rewardOfOrder(pack, true).child?.[0]).toMatchObject({ hasParcel, child: hasParcel ? undefined : [{}] })
})
