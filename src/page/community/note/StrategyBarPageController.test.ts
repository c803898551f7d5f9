import { beforeEach, expect, test, vi } from 'vitest'
import { startController } from '@/navigation/testing'
import * as MainService from '@/service/MainService'
import { FAILED, SUCCESS } from '@/service/model/BaseModel'
import { until } from '@/util/async/wait'
import { StrategyBarPageController } from './StrategyBarPageController'

vi.mock('@/service/MainService')

const FAILURE = { code: FAILED, message: null, data: null } as const
const success = <Data>(data: Data) => ({ code: SUCCESS, message: null, data }) as const
const notes = (title: string) => success({ result: [{ id: 1, title }], total: 1 })

let page: StrategyBarPageController
const shown = () => [page.tabIndex, page.dataList.items[0]?.title ?? page.dataList.state]

beforeEach(async () => {
  vi.mocked(MainService.strategyList).mockResolvedValue(notes('recommended'))
  vi.mocked(MainService.getStrategyTypeData).mockImplementation(async ({ tags_id }) => notes(`tag ${tags_id}`))
  vi.mocked(MainService.getStrategySubject).mockResolvedValue(success([{ id: 7 }, { id: 9 }]))
  page = startController(StrategyBarPageController).page
  await until(() => page.tabList.length === 3)
  await page.chooseTab(2)
})

test('a refresh ends on the recommended notes, unless the tags fail', async () => {
  vi.mocked(MainService.getStrategySubject).mockResolvedValueOnce(FAILURE)
  await page.onRefresh()
  expect(shown()).toEqual([2, 'tag 9'])
  await page.onRefresh()
  expect(shown()).toEqual([0, 'recommended'])
})

test("a tag whose notes fail doesn't show another's", async () => {
  vi.mocked(MainService.getStrategyTypeData).mockResolvedValueOnce(FAILURE)
  await page.chooseTab(1)
  expect(shown()).toEqual([1, 'error'])
  page.loadMissing()
  await until(() => !page.dataList.isLoading)
  expect(shown()).toEqual([1, 'tag 7'])
})
