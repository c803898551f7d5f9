import { expect, test } from 'vitest'
import type { DestinationGroup } from '../../../src/service/api/destination.ts'
import { type PlaceName, places } from '../../base/places.ts'
import { logIn, operate, visitor } from '../../testing.ts'
import { areaIdOf, areas } from './seed/areas.ts'

const [PHUKET, BORACAY, GIETHOORN] = [5, 22, 37]
const dataOf = async (path: string) => (await visitor.get(path)).data
const valuesOf = (key: string, rows: Record<string, unknown>[]) => rows.map((row) => row[key])

test('every place has its own destination', () => {
  const ids = Object.keys(places).map((place) => areaIdOf({ place: place as PlaceName }))
  expect(ids).not.toContain(0)
  expect(new Set(ids).size).toBe(ids.length)
  expect(new Set(areas.map(({ id }) => id)).size).toBe(areas.length)
})

test('a destination has the tours and notes of the places in it, the pinned notes first', async () => {
  expect(await dataOf(`/subject/hot?area_id=${BORACAY}`)).toEqual([])
  expect(valuesOf('title', await dataOf(`/subject/hot?area_id=${PHUKET}`))).not.toContain('看星星')
  expect(valuesOf('id', await dataOf(`/subject/packages?subject_id=6&area_id=${PHUKET}`)).sort()).toEqual([10, 15, 18])

  const { result, total } = await dataOf('/strategy/list?search=普吉岛')
  expect(total).toBeGreaterThan(20)
  expect(valuesOf('is_top', result).slice(0, 4)).toEqual([1, 1, 1, 0])
  expect(valuesOf('area_name', result)).toContain('卡塔海滩')
})

test('score, stars and count follow from the reviews, of which the best can come first', async () => {
  const author = await logIn()
  const write = (score: string) => author.post('/area/comment', { area_id: GIETHOORN, score, content: '很安静' })
  const info = () => dataOf(`/area/info?id=${GIETHOORN}`)
  expect(await info()).toMatchObject({ score: 0, comment_num: 0 })
  await write('4.0')
  await write('5.0')
  await write('4.0')
  expect(await info()).toMatchObject({ score: 4.3, star_rating: 4.5, comment_num: 3 })

  const { result } = await dataOf(`/area/comments?id=${GIETHOORN}&order_field=score`)
  expect(valuesOf('score', result)).toEqual([5, 4, 4])
  await author.post('/area/comment/delete', { id: result[0].id })
  expect(await info()).toMatchObject({ score: 4, comment_num: 2 })
})

test.each([
  [1, '/package/info?pid='],
  [6, '/area/info?id='],
  [9, '/transfer/package/details?packageId='],
  [11, '/boat/info?pid='],
])('the home page, ranking %i and the badges tell the same places', async (id, page) => {
  const groups = await dataOf('/ranking/patch_ranking?rank_num=5&info_num=3')
  const { type, ranking_info } = groups.find((group: { id: number }) => group.id === id)
  const { result } = await dataOf(`/ranking/ranking?ranking_id=${id}`)
  expect(ranking_info).toEqual(result.slice(0, 3))
  const { rankings } = await dataOf(page + result[1].object_id)
  expect(rankings).toContainEqual(expect.objectContaining({ type, ranking_id: id, sort: 2 }))
})

test('a withdrawn destination leaves all lists, until the staff puts it back', async () => {
  const lists = ['/area/list?hot=1', '/area/more_list?hot=1', '/ranking/ranking?ranking_id=6']
  const naming = () => Promise.all(lists.map(async (path) => JSON.stringify(await dataOf(path)).includes('"普吉岛"')))
  await operate('目的地', PHUKET, '下架')
  expect(await dataOf(`/area/info?id=${PHUKET}`)).toEqual([])
  expect(await naming()).toEqual([false, false, false])
  await operate('目的地', PHUKET, '上架')
  expect(await naming()).toEqual([true, true, true])
})

test("the custom trip's destinations bear the ids of their pages, and no other page's", async () => {
  const groups: DestinationGroup[] = await dataOf('/area/search?type=0')
  const offered = groups.flatMap(({ children }) => children ?? [])
  expect(offered).toContainEqual({ id: PHUKET, name: '普吉岛' })
  for (const { id, name } of offered) expect((await dataOf(`/area/info?id=${id}`)).name ?? name).toBe(name)
})
