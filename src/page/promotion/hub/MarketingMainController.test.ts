import { expect, test, vi } from 'vitest'
import { eventBus } from '@/app/state/eventBus'
import { startController } from '@/navigation/testing'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/BaseModel'
import { MarketingMainController } from './MarketingMainController'

vi.mock('@/service/MainService')

const service = vi.mocked(MainService)
const listOf = <Item>(...result: Item[]) => ok({ result, total: 1 })
const settle = () => new Promise((resolve) => setTimeout(resolve))

test('the late answer of a tab that was left is dropped, and a change elsewhere reloads the chosen one', async () => {
  service.activityList.mockImplementation(() => settle().then(() => listOf({ id: 1 })))
  service.offerList.mockResolvedValueOnce(listOf({ id: 2 })).mockResolvedValueOnce(listOf({ id: 3 }))
  const { page } = startController(MarketingMainController)
  page.chooseTab('combo')
  await settle()
  expect(page.promotions.items).toMatchObject([{ kind: 'combo', item: { id: 2 } }])
  eventBus.fire('PromotionChange')
  await settle()
  expect(page.promotions.items).toMatchObject([{ kind: 'combo', item: { id: 3 } }])
})
