import { expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import type { ComboCard } from '@/service/api/promotion'
import { comboLabels, openPromotion, readPromotion } from './promotion'

test.each([
  [{ index: 2, discount: 85, giveaway: [{}] }, ['第二人8.5折', '有赠品']],
  [{ index: 10, discount: 50 }, ['第十人5.0折']],
  [{ index: 12, discount: 80 }, ['第12人8.0折']],
  [{ index: 2, discount: '80' }, ['第二人8.0折']],
  [{ index: 2 }, []],
  [{ index: 0, discount: 85, giveaway: [{}] }, ['有赠品']],
  [{}, []],
])('a combo offer %j is labelled %j', (combo, labels) => {
  expect(comboLabels(combo as ComboCard)).toEqual(labels)
})

test.each([
  [{ price: 1299, const_price: 1899 }, 1899],
  [{ price: '1299', const_price: 1899 }, 1899],
  [{ price: 1899, const_price: 1899 }, null],
  [{ price: 99 }, null],
])('of %j the everyday price %s is struck through', (item, before) => {
  expect(readPromotion({ kind: 'deal', item }).price?.before).toBe(before)
})

test.each([
  [
    { kind: 'deal', item: { id: 7, type: 1, activity_type: 2 } },
    ['/home/new_package/group_or_time_package/group_or_time_package_info', { id: 7, type: 2 }],
  ],
  [{ kind: 'deal', item: { id: 7, type: 2 } }, ['/home/new_transfer/info', { id: 7, promotion_type: 1 }]],
  [{ kind: 'combo', item: { id: 7, type: 3 } }, ['/home/new_ship/info', { id: 7, promotion_type: 3 }]],
  [{ kind: 'redEnvelope', item: { id: 7 } }, ['/home/marketingRedEnvelope', 7]],
  [{ kind: 'combo', item: { id: 7 } }, undefined],
] as const)(
  'an offer opens the page of what it sells, which learns what kind of offer it is: %j',
  (promotion, page) => {
    const open = vi.spyOn(navigator, 'open').mockReset().mockResolvedValue()
    void openPromotion(promotion)
    expect(open.mock.lastCall).toEqual(page)
  },
)
