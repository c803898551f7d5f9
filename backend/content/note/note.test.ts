import { expect, test } from 'vitest'
import { logIn, operate, visitor } from '../../testing.ts'

const author = await logIn()
const reader = await logIn('13800138001')

const ids = (rows: { id: number }[]) => rows.map(({ id }) => id)
const dataOf = async (path: string, app = visitor) => (await app.get(path)).data

test.each(['type=2', 'type=2&uid=4'])('page 0 is the page that holds the note, among %s', async (filter) => {
  const all = ids((await dataOf(`/strategy/list?${filter}&page_size=200`)).result)
  const { page, result, total } = await dataOf(`/strategy/list?${filter}&page=0&page_size=2&iid=${all[3]}`)
  expect({ page, total, found: ids(result) }).toEqual({ page: 2, total: all.length, found: all.slice(2, 4) })
})

test('a note that is not approved is there for its author alone, until the staff approves it', async () => {
  const listed = async (filter: string, app = visitor) =>
    ids((await dataOf(`/strategy/list?page_size=200${filter}`, app)).result)
  expect(await dataOf('/strategy/info?id=20', author)).toMatchObject({ status: 2 })
  expect(await listed('&uid=1', author)).toEqual(expect.arrayContaining([19, 20, 21, 22]))
  expect(await listed('', author)).not.toContain(20)

  expect(await reader.get('/strategy/info?id=20')).toMatchObject({ code: 20000, data: [] })
  expect(await listed('&uid=1', reader)).not.toContain(20)
  expect((await reader.get('/strategy/star?id=20')).message).toBe('该攻略已下架')
  expect((await reader.get('/strategy/comments?id=20')).message).toBe('该攻略已下架')

  await operate('攻略', 20, '通过')
  expect(await listed('')).toContain(20)
})

test('the home page shows a note with its real likes, and no longer once it is closed', async () => {
  const onHome = async () =>
    (await dataOf('/diamond/home_list?page_size=100', reader)).result.find(
      (card: { type: number; object_info: { id: number } }) => card.type === 6 && card.object_info.id === 12,
    )?.object_info
  await reader.get('/strategy/star?id=12')
  expect(await onHome()).toMatchObject({ star_num: 736, is_star: true })
  await operate('攻略', 12, '关闭')
  expect(await onHome()).toBeUndefined()
})

test('a note and a guide of the same number are liked and kept apart, by each for themselves', async () => {
  await reader.get('/diamond/star?id=4')
  await reader.get('/diamond/favorite?id=4')
  const liked = { is_star: true, is_favorite: true, star_num: 1, favorite_num: 1 }
  expect(await dataOf('/diamond/guide_info?id=4', reader)).toMatchObject(liked)
  expect(await dataOf('/diamond/guide_info?id=4', author)).toMatchObject({ is_star: false, star_num: 1 })
  expect(await dataOf('/strategy/info?id=4', reader)).toMatchObject({ is_star: false, is_favorite: false })
  await reader.get('/diamond/star?id=4')
  expect(await dataOf('/diamond/guide_info?id=4', reader)).toMatchObject({ is_star: false, star_num: 0 })
})

test.each([
  ['strategy', 17, '/strategy/info'],
  ['guide', 4, '/diamond/guide_info'],
])('a conversation under a %s keeps its counters right', async (path, id, info) => {
  const listed = () => dataOf(`/${path}/comments?id=${id}`)
  expect((await author.post(`/${path}/comment`, { id, content: '  ' })).message).toBe('请输入评论内容')
  await author.post(`/${path}/comment`, { id, content: '几点出发？' })
  const [comment] = (await listed()).result
  const replies = () => dataOf(`/${path}/comment/replys?id=${comment.id}`)
  await reader.post(`/${path}/comment/reply`, { id: comment.id, content: '七点' })
  const ref_comment_id = (await replies()).result[0].id
  await author.post(`/${path}/comment/reply`, { id: comment.id, content: '好早', ref_comment_id })

  const { result, total } = await replies()
  expect([total, result[0].ref, result[1].ref.nickname]).toEqual([2, null, '阿杉慢慢走'])
  expect(await listed()).toMatchObject({ total: 1, result: [{ reply_num: 2 }] })
  expect((await dataOf(`${info}?id=${id}`)).comment_num).toBe(3)

  expect((await reader.post(`/${path}/comment/delete`, { id: comment.id })).message).toBe('只能删除自己的评论')
  await author.post(`/${path}/comment/delete`, { id: comment.id })
  expect((await dataOf(`${info}?id=${id}`)).comment_num).toBe(0)
  expect((await reader.post(`/${path}/comment/delete`, { id: ref_comment_id })).message).toBe('该评论已删除')
})

test('a blocked author is marked for the one who blocked them', async () => {
  const marks = async (app: typeof visitor) =>
    (await dataOf('/strategy/comments?id=8&page_size=3', app)).result.map(
      ({ is_black }: { is_black: boolean }) => is_black,
    )
  expect(await marks(author)).toEqual([false, true, false])
  expect(await marks(reader)).toEqual([false, false, false])
})

test('only its author deletes a note', async () => {
  expect((await reader.post('/strategy/del', { id: 19 })).message).toBe('只能删除自己的攻略')
  await author.post('/strategy/del', { id: 19 })
  expect(await dataOf('/strategy/info?id=19', author)).toEqual([])
})

test('the liked videos are the own, the latest first, and only videos that can still be seen', async () => {
  const liked = async (app: typeof visitor) => ids((await dataOf('/strategy/myStarList?page_size=100', app)).result)
  expect((await visitor.get('/strategy/myStarList')).message).toBe('请先登录')
  expect((await liked(author)).length).toBeGreaterThan(20)
  expect(await liked(reader)).toEqual([])

  for (const id of [3, 2, 1]) await reader.get(`/strategy/star?id=${id}`)
  expect(await liked(reader)).toEqual([1, 3])
  await operate('攻略', 3, '关闭')
  expect(await liked(reader)).toEqual([1])
  const recommended = await dataOf('/strategy/video_list')
  expect([recommended.total, ids(recommended.result).includes(3)]).toEqual([24, false])
})

test('an author who hides their videos is in no feed and no search', async () => {
  const found = async () => [
    ids((await dataOf('/strategy/video_list')).result).includes(1),
    ids((await dataOf(`/search/search?entry=${encodeURIComponent('荡秋千')}`)).strategy).includes(1),
  ]
  expect(await found()).toEqual([true, true])
  await reader.post('/strategy/update-user-info', { work_status: { video: 2 } })
  expect(await found()).toEqual([false, false])
})
