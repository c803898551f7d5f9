import { expect, test } from 'vitest'
import { priceOn } from '../../../src/booking/datePrice.ts'
import type { DatePrice } from '../../../src/service/api/common.ts'
import { addMarkup } from '../../../src/util/money.ts'
import { logIn, visitor } from '../../testing.ts'
import { tours } from './seed/tours.ts'

const read = async (path: string) => (await visitor.get(path)).data
const ids = (cards: { id: number }[]) => cards.map(({ id }) => id)

test.each(tours.filter(({ price }) => price))(
  'tour $id has a whole page that begins at the price of its card',
  async ({ id, price }) => {
    const info = await read(`/package/info?pid=${id}`)
    const lines = ids(await read(`/package/line/list?pid=${id}`))
    expect(info.covers.length).toBeGreaterThan(1)
    expect(addMarkup(info.low_price, info.markup)).toBe(price)

    const lowest = []
    for (const line of lines) {
      const days: DatePrice[] = await read(`/package/date_price?pid=${id}&line_id=${line}&page_size=366`)
      lowest.push(Math.min(...days.flatMap((day) => priceOn(day) ?? [])))
      expect(days.some((day) => priceOn(day, true))).toBe(info.is_children === 1)
      const { feature, trips, cost, tip } = await read(`/package/line/detail?pid=${id}&line_id=${line}`)
      expect([feature, trips, cost, tip].map(({ length }) => length)).not.toContain(0)
    }
    expect(lowest[0]).toBe(price)
    expect(lowest[1]).toBeGreaterThan(lowest[0] ?? 0)
  },
)

test('an unlisted tour is answered with nothing, a line of another tour is refused', async () => {
  expect(await visitor.get('/package/info?pid=47')).toMatchObject({ code: 20000, data: null })
  expect(await visitor.get('/package/date_price?pid=2&line_id=1011')).toMatchObject({ message: '该产品没有这条线路' })
})

test('recommendations begin with what the traveller likes, and go on behind what they have', async () => {
  const diving = tours.filter(({ subjects }) => subjects.includes('潜水'))
  const first = await read('/package/get_with_type?page=1&page_size=20&filter=2_4_8, 9_9_9')
  expect(ids(first.result)).toEqual(expect.arrayContaining(ids(diving)))

  const next = await read(`/package/get_with_type?page=3&page_size=20&filter=&exclude=${ids(first.result)}`)
  expect(new Set(ids([...first.result, ...next.result])).size).toBe(40)
  expect(next.total).toBe(tours.filter(({ price }) => price).length)
})

test('an anonymous review tells nothing of its author', async () => {
  const { comments } = await read('/package/line/detail?pid=1&line_id=1011')
  expect(comments.find(({ anonymous }: { anonymous: number }) => anonymous)).toMatchObject({
    user_id: 0,
    user_info: { id: 0, avatar: '', nickname: '' },
  })
})

test('only people who are there have a profile', async () => {
  const app = await logIn()
  expect((await app.get('/strategy/user/info?id=2')).data).toMatchObject({ nickname: '阿杉慢慢走' })
  expect((await app.get('/strategy/user/info?id=8888')).message).toBe('该用户不存在或已注销')
})
