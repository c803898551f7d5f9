import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { mixMoods } from '../../base/mixMoods.ts'
import { pictureMoods } from '../../base/pictureMoods.ts'
import { pictureNames, videoNames } from '../../base/pictureNames.ts'
import { tours } from '../../product/tour/seed/tours.ts'
import { server } from '../../server.ts'
import { logIn, visitor } from '../../testing.ts'

test('the names of the pictures are those of the files', () => {
  const pictureFolders = readdirSync(new URL('../../picture', import.meta.url)).filter(
    (folder) => !['small', 'video'].includes(folder),
  )
  const files = (folders: string[], ending: string) =>
    folders
      .flatMap((folder) => readdirSync(new URL(`../../picture/${folder}`, import.meta.url)))
      .filter((file) => file.endsWith(ending))
      .map((file) => file.slice(0, -ending.length))
      .sort()
  expect([...pictureNames].sort()).toEqual(files(pictureFolders, '.webp'))
  expect([...videoNames].sort()).toEqual(files(['video'], '.mp4'))
})

test('visitors see the whole home page, and every picture on it is there', async () => {
  const paths = [
    '/diamond/list?seat=1',
    '/diamond/home_list?page=1&page_size=100',
    '/subject/hot',
    '/advert/list?position=homeBanner',
    '/advert/list?position=appRecommend',
    '/advert/list?position=appStart',
  ]
  const answers = await Promise.all(paths.map((path) => visitor.get(path)))
  const addresses = new Set(JSON.stringify(answers).match(/\/picture\/[^"\\]+/g))
  expect(addresses.size).toBeGreaterThan(100)
  const statuses = await Promise.all([...addresses].map(async (address) => (await server.request(address)).status))
  expect(new Set(statuses)).toEqual(new Set([200]))
  expect(new Set(answers[1]?.data.result.map(({ type }: { type: number }) => type))).toEqual(
    new Set([1, 6, 7, 8, 9, 12]),
  )
})

test('neighbours in a list never share a mood', () => {
  const order = mixMoods(tours).map(({ picture }) =>
    Object.values(pictureMoods).findIndex((names) => names.includes(picture)),
  )
  expect(order).toHaveLength(tours.length)
  expect(order.filter((mood, index) => mood === order[index + 1])).toEqual([])
})

test('coupons and favourites belong to the one who took them', async () => {
  const [app, other] = [await logIn(), await logIn('13800138001')]
  const offered = async (who: typeof app) => (await who.get('/coupon/list?position=2')).data.result[0]
  const { id, user_receive_num } = await offered(app)
  const receive = () => app.post('/coupon/receive', { id, position: 2, product_type: 0 })
  expect((await visitor.post('/coupon/receive', { id, position: 2 })).code).toBe(4001)
  for (let count = 0; count < user_receive_num; count++) expect((await receive()).code).toBe(20000)
  expect(await receive()).toMatchObject({ message: '你已经领过这张券了' })
  expect(await offered(app)).toMatchObject({ receive_num: user_receive_num })
  expect(await offered(other)).toMatchObject({ receive_num: 0 })

  const isFavourite = async (who: typeof app) => {
    const { data } = await who.get('/subject/packages?subject_id=1')
    return data.find((tour: { id: number }) => tour.id === 1).is_favorite
  }
  await app.get('/mine/package/favorite?id=1')
  expect([await isFavourite(app), await isFavourite(other), await isFavourite(visitor)]).toEqual([true, false, false])
  await app.get('/mine/package/favorite?id=1')
  expect(await isFavourite(app)).toBe(false)
})
