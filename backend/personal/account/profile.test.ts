import { expect, test } from 'vitest'
import { places } from '../../base/places.ts'
import { regions } from '../../base/regions.ts'
import { logIn, visitor } from '../../testing.ts'

const SUCCESS = 20000

test('a save changes the keys that it brings, all or none', async () => {
  const app = await logIn()
  const save = (changes: object) => app.post('/user/save_profile', { method: '1', ...changes })
  await save({ realname: '', sex: 0, province_id: 510000, city_id: 510100 })
  expect((await save({ nickname: '小满', province_id: 510000, city_id: 440100 })).code).not.toBe(SUCCESS)
  expect((await app.get('/user/profile')).data).toMatchObject({
    nickname: '林小满',
    birth: '1996-05-21',
    realname: '',
    sex: 0,
    province_name: '四川省',
    city_name: '成都市',
  })
})

test('a visitor finds every Chinese place among the regions, and no level ends early', async () => {
  const below = async (pid: number): Promise<{ id: number; name: string }[]> =>
    (await visitor.get(`/regions/list?pid=${pid}`)).data
  for (const { province, city, district } of Object.values(places).filter(({ country }) => country === '中国')) {
    let id: number | undefined = 0
    for (const name of [province, city, district]) {
      id = (await below(id ?? -1)).find((region) => region.name === name)?.id
      expect(id, name).toBeDefined()
    }
  }
  const within = (parents: readonly { id: number }[]) =>
    regions.filter(({ pid }) => parents.some(({ id }) => id === pid))
  const provinces = within([{ id: 0 }])
  expect([...provinces, ...within(provinces)].filter((region) => within([region]).length === 0)).toEqual([])
  expect(new Set(regions.map(({ id }) => id)).size).toBe(regions.length)
})

test.each([
  ['浙江省', '西湖区', { provinces_id: 330000, areas_name: '杭州市', cities_id: 330106 }],
  ['江西省', '西湖区', { provinces_id: 360000, areas_name: '南昌市', cities_id: 360103 }],
  ['四川省', '成都市', { provinces_id: 510000, areas_id: 0, cities_id: 0 }],
  ['普吉府', '卡伦', null],
])('the place %s %s is looked up in its own province', async (province_name, cities_name, region) => {
  const { data } = await visitor.get(`/regions/orientation?${new URLSearchParams({ province_name, cities_name })}`)
  expect(data).toEqual(region && expect.objectContaining(region))
})

test('a blacklist is the own one, the latest first and nobody twice', async () => {
  const [app, other] = [await logIn(), await logIn('13800138001')]
  const { total } = (await app.get('/blacklist/list')).data
  for (const user_id of [5, 5, 1]) await app.post('/blacklist/add', { user_id })
  expect((await other.post('/blacklist/remove', { user_id: 5 })).code).not.toBe(SUCCESS)
  const { data } = await app.get('/blacklist/list')
  expect([data.total, data.result[0].id]).toEqual([total + 1, 5])
})
