import { expect, test } from 'vitest'
import { OFF_LINE_FERRY } from '../../product/ride/seed/ferries.ts'
import { logIn, operate } from '../../testing.ts'

const [owner, other] = [await logIn(), await logIn('13800138001')]

const kept = async (query: string, app = owner): Promise<number[]> =>
  (await app.get(`/mine/favorite?${query}`)).data.result.map(({ id }: { id: number }) => id)

test('the newest favourite comes first, and one that is off sale stays', async () => {
  await owner.get('/boat/favorite?id=101')
  expect(await kept('type=4')).toEqual([101, 106, 109, 107, OFF_LINE_FERRY])
})

test("another's favourites show only where they allow it, and without closed notes", async () => {
  expect((await other.get('/mine/favorite?type=2&user_id=1')).data).toEqual({ result: [], total: 0 })
  expect(await kept('type=2&user_id=2')).toContain(17)
  await operate('攻略', 17, '关闭')
  expect(await kept('type=2&user_id=2')).not.toContain(17)
})

const words = { score: '4.5', anonymous: 1, content: '很好', assets: '["/picture/beach.jpg"]' }
const tour = { ...words, id: 5, order_id: 1014 }

test.each([
  ['订单不存在', other, {}],
  ['订单不存在', owner, { id: 3, order_id: 4004 }],
  ['评价的产品与订单不符', owner, { id: 6 }],
  ['订单完成后才能评价', owner, { id: 2, order_id: 1005 }],
  ['评分应在0.5到5分之间', owner, { score: '4.2' }],
  ['评价不能超过200个字', owner, { content: '好'.repeat(201) }],
])('a review is refused: %s', async (message, app, changes) => {
  expect((await app.post('/mine/package/comment', { ...tour, ...changes })).message).toBe(message)
})

test.each([
  [1, '/mine/package/comment', tour, 'package'],
  [2, '/transfer/comment/evaluation', { ...words, transfer_id: 2, order_id: 2002 }, 'package'],
  [3, '/boat/comment', { ...words, id: 102, order_id: 3002 }, 'package'],
  [4, '/hotel/comment', { ...words, id: 3, order_id: 4004 }, 'hotel'],
])(
  'an order of type %i is reviewed once, and its author is known to themselves',
  async (type, path, review, product) => {
    await owner.post(path, review)
    expect((await owner.post(path, review)).message).toBe('该订单已评价')
    const [newest] = (await owner.get(`/mine/comment?type=${type}`)).data.result
    expect(newest).toMatchObject({ score: 4.5, content: '很好', user_info: { nickname: '林小满' }, [product]: {} })
  },
)

test.each([
  [7, '/mall/comment', 'commodity_id'],
  [9, '/visa/comment', 'visa_id'],
])(
  "the review of an order of type %i stands among its product's, and only its author knows whose it is",
  async (type, path, key) => {
    const [order] = (await owner.get(`/order/mineV2?type=${type}&status=4`)).data.result
    const id = order.product_info.visa_info?.id ?? order.product_id
    await owner.post(`${path}/evaluation`, { ...words, [key]: id, order_id: order.id })
    const readers = [owner, other].map((app) => app.get(`${path}/evaluation_list?${key}=${id}`))
    const seen = (await Promise.all(readers)).map(({ data }) => data.result[0])
    expect(seen).toMatchObject(
      [1, 0].map((user_id) => ({ content: '很好', user_id, user_info: { id: user_id, nickname: '' } })),
    )
  },
)
