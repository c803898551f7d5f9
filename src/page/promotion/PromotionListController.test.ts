import { expect, test, vi } from 'vitest'
import { startController } from '@/app/state/testing'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/ServiceAnswer'
import { PromotionListController } from './PromotionListController'

vi.mock('@/service/MainService')

const service = vi.mocked(MainService)
const listOf = <Item>(...result: Item[]) => ok({ result, total: 1 })
const settle = () => new Promise((resolve) => setTimeout(resolve))

test('late data of another tab is dropped, and changes elsewhere reload the chosen one', async () => {
  service.activityList.mockImplementation(() => settle().then(() => listOf({ id: 1 })))
  service.offerList.mockResolvedValueOnce(listOf({ id: 2 })).mockResolvedValueOnce(listOf({ id: 3 }))
  const { page, entry, comeBack } = startController(PromotionListController)
  page.chooseTab('combo')
  await settle()
  expect(page.promotions.items).toMatchObject([{ kind: 'combo', item: { id: 2 } }])
  await comeBack()
  await page.promotions.refetchIfStale()
  expect(page.promotions.items).toMatchObject([{ kind: 'combo', item: { id: 3 } }])
  entry.close()
})

test('a group that was joined from the second page leaves both pages in place', async () => {
  let joined: number | undefined
  const pages = [[{ id: 1 }, { id: 2 }], [{ id: 3 }]]
  service.activityList.mockImplementation(async ({ page }) =>
    ok({ result: (pages[page - 1] ?? []).map(({ id }) => ({ id, is_join: id === joined ? 1 : 0 })), total: 3 }),
  )
  const { page, comeBack } = startController(PromotionListController)
  await settle()
  await page.promotions.loadMore()
  joined = 3
  await comeBack()
  await page.promotions.refetchIfStale()
  expect(page.promotions.items.map(({ item }) => item)).toMatchObject([{ id: 1 }, { id: 2 }, { id: 3, is_join: 1 }])
})
