import { expect, test } from 'vitest'
import type { MapGroup, MapRelevanceItem } from '../../../src/service/api/map.ts'
import { Relevance } from '../../../src/service/model/kinds.ts'
import { GpsUtil, metresBetween } from '../../../src/util/place/gps.ts'
import { server } from '../../server.ts'
import { operate, visitor } from '../../testing.ts'

const groupsOf = async (query: string): Promise<MapGroup[]> => (await visitor.get(`/map/list_v2?${query}`)).data
const markersOf = async (query: string) => (await groupsOf(query)).flatMap(({ list }) => list ?? [])
const relatedTo = async (id?: number): Promise<MapRelevanceItem[]> =>
  (await visitor.get(`/map/relevance?id=${id}`)).data

test('every hot word finds something that shows whole from afar, and no group without', async () => {
  const { result } = (await visitor.get('/search/entrys?type=4')).data
  expect(result).not.toEqual([])
  for (const { entry } of result) {
    const groups = await groupsOf(`source=2&entry=${entry}`)
    expect(groups, entry).not.toEqual([])
    for (const { list } of groups)
      expect(
        list?.some(({ hierarchy = 99 }) => hierarchy <= 12),
        entry,
      ).toBe(true)
  }
})

test.each(['北极', '双姝英雄纪念碑', '%20'])('%s, which names nothing that is drawn, is not found', async (word) => {
  expect(await groupsOf(`source=2&entry=${word}`)).toEqual([])
})

test("a marker's navigation point leads to its place once it is converted", async () => {
  for (const { name, hand_lng, hand_lat, map_lng, map_lat } of await markersOf('source=1')) {
    const converted = GpsUtil.bd09ToGps84(Number(map_lng), Number(map_lat))
    expect(metresBetween(converted, [Number(hand_lng), Number(hand_lat)]), name).toBeLessThan(2)
  }
})

test('markers have their pictures, and lead to pages of their kind', async () => {
  const leadingNowhere = []
  for (const { id, name, relevance_type, map_img, map_icon } of await markersOf('source=1')) {
    for (const address of [map_img, map_icon]) expect((await server.request(address ?? '')).status, name).toBe(200)
    const items = await relatedTo(id)
    if (items.length === 0) leadingNowhere.push(name)
    if (relevance_type !== Relevance.destinations) continue
    for (const item of items) expect((await visitor.get(`/area/info?id=${item.id}`)).data.name).toBe(item.name)
  }
  expect(leadingNowhere).toEqual(['卡图瀑布', '双姝英雄纪念碑'])
})

test('a destination that was withdrawn leaves the cards', async () => {
  const [cape] = await markersOf('source=2&entry=神仙半岛')
  await operate('目的地', 16, '下架')
  expect((await relatedTo(cape?.id)).map(({ name }) => name)).toEqual(['普吉岛'])
})

test('a tile holds only what shows in it at its zoom, and the open sea has tiles too', async () => {
  const tile = (address: string) => server.request(`/map/tiles_bing/${address}.jpg`)
  const cutsIn = async (address: string) => [
    ...(await (await tile(address)).text()).matchAll(/<g data-cut="(\d+) (\d+)/g),
  ]

  const patong = await cutsIn('15/25331_15662')
  expect(patong.length).toBeGreaterThan(0)
  expect(patong.every(([, , to]) => to === '15')).toBe(true)
  expect(await cutsIn('11/1_1')).toEqual([])
  expect((await tile('11/1_1')).headers.get('content-type')).toBe('image/svg+xml')
  expect((await tile('16/1_1')).status).toBe(404)
  expect((await server.request('/map/marker-moon.svg')).status).toBe(404)
})
