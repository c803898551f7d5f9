/*
 * Tests profiles, privacy, follows and the life of a post by sending requests as several accounts.
 * The three logins are shared by all tests, and nothing here puts settings or follows back, so a
 * new test should not count on untouched accounts after the ones above it. Most checks compare
 * what different viewers get for the same request.
 */
import { describe, expect, test } from 'vitest'
import { logIn, operate, visitor } from '../../testing.ts'

const xiaoman = await logIn()
const diver = await logIn('13800138003')
const newcomer = await logIn('13700000001')

type App = typeof visitor
/**
 * The account id of the diver login, needed where others ask for that person's notes.
 */
const DIVER = 4
const ids = (rows: { id: number }[]) => rows.map(({ id }) => id)
const dataOf = async (app: App, path: string) => (await app.get(path)).data
/**
 * Sends an empty work_status unless the values bring their own, so the settings for notes stay as
 * they are.
 */
const setUp = (app: App, values: object) => app.post('/strategy/update-user-info', { work_status: {}, ...values })

test('a newcomer hides only the favourites, and each setting changes nothing but itself', async () => {
  const { user_id } = await dataOf(newcomer, '/user/profile')
  const page = () => dataOf(newcomer, `/strategy/user/info?id=${user_id}`)
  const first = await page()
  expect(first).toMatchObject({ is_open_fans: 1, who_status: 1, coll_status: 2, work_status: 1, background_img: '' })

  await setUp(newcomer, { background_img: '/picture/a.jpg', summary: ' 你好 ' })
  await setUp(newcomer, { work_status: { 'image-txt': 3 } })
  // The first value is valid and the second is not, since favourites can't be opened to related
  // people alone. The next check expects the old who_status as well: a refused request leaves
  // nothing changed.
  expect((await setUp(newcomer, { who_status: 2, coll_status: 3 })).message).toBe('没有这种隐私设置')
  expect(await page()).toEqual({ ...first, background_img: '/picture/a.jpg', summary: ' 你好 ', work_image_status: 3 })

  // The word for the default cover, which comes back as an empty string. The summary isn't sent
  // and has to survive.
  await setUp(newcomer, { background_img: 'empty' })
  expect(await page()).toMatchObject({ background_img: '', summary: ' 你好 ' })
})

test('others learn the year of a birth, and not the day', async () => {
  expect((await dataOf(newcomer, '/strategy/user/info?id=1')).birth).toBe('1996-01-01')
})

test('videos for fans and follows are in no list and on no page for anybody else', async () => {
  const [{ id }] = (await dataOf(diver, `/strategy/user/list?uid=${DIVER}&type=video`)).list
  // Four ways to reach the video: the feed, its page, its comments and the author's list. The
  // large page size keeps it from being missed on a later page. Below, "not containing true" means
  // that all four are closed, "not containing false" that all are open.
  const sees = async (app: App) => [
    ids((await dataOf(app, '/strategy/list?page_size=200')).result).includes(id),
    (await dataOf(app, `/strategy/info?id=${id}`)).id === id,
    (await app.get(`/strategy/comments?id=${id}`)).code === 20000,
    (await dataOf(app, `/strategy/user/list?uid=${DIVER}&type=video`))?.total > 0,
  ]
  // Code 3 opens the videos to fans and follows: closed to a visitor and the newcomer, open to the
  // first account.
  await setUp(diver, { work_status: { video: 3 } })
  for (const app of [visitor, newcomer]) expect(await sees(app)).not.toContain(true)
  expect(await sees(xiaoman)).not.toContain(false)
  expect((await dataOf(newcomer, `/strategy/user/info?id=${DIVER}`)).video_num).toBe(0)

  // Following the author is enough to be let in, without being followed back.
  await newcomer.post('/strategy/user/follow', { id: DIVER })
  expect(await sees(newcomer)).not.toContain(false)

  // Code 2 shuts out everybody but the author.
  await setUp(diver, { work_status: { video: 2 } })
  expect(await sees(xiaoman)).not.toContain(true)
  expect(await sees(diver)).not.toContain(false)
})

test('lists of people tell the viewer’s relation; hidden ones are empty, also in a search', async () => {
  const search = (app: App, word: string) => dataOf(app, `/strategy/user/search?id=1&cate=fans&keyword=${word}`)
  // A match on an array also compares its length, so exactly one person may be found.
  expect((await search(xiaoman, '阿杉')).list).toMatchObject([{ id: 2, is_follow: 3 }])
  // The request toggles, and the relation code goes from 3 to 1. The search by id then shows the
  // same person with 0 to someone unrelated.
  await xiaoman.post('/strategy/user/follow', { id: 2 })
  expect((await search(xiaoman, '2')).list).toMatchObject([{ id: 2, is_follow: 1 }])
  expect((await search(diver, '2')).list).toMatchObject([{ id: 2, is_follow: 0 }])
  expect((await xiaoman.post('/strategy/user/follow', { id: 1 })).message).toBe('不能关注自己')

  // One setting hides both fans and follows. The owner still sees the full list.
  await setUp(xiaoman, { is_open_fans: 2 })
  expect(await search(diver, '2')).toEqual({ list: [], total: 0 })
  expect((await dataOf(diver, '/strategy/user/follow-fans?id=1&cate=follow')).total).toBe(0)
  expect((await dataOf(xiaoman, '/strategy/user/follow-fans?id=1&cate=fans')).total).toBeGreaterThan(20)
})

describe('a post', () => {
  // A valid picture post; id 0 makes it a new one, while an existing id changes that post.
  const post = {
    id: 0,
    title: '雨季的海',
    content: '人少，浪大。',
    type: 'image-txt',
    thumbnails: [{ url: '/picture/cover.jpg' }],
    media: ['/picture/1.jpg', '/picture/2.jpg'],
    tag_ids: [4, 1],
    country_id: 1,
    area_id: 3,
  }
  const send = (app: App, changes: object = {}) => app.post('/strategy/user/publish', { ...post, ...changes })

  test('is reviewed, and only its author withdraws and changes it', async () => {
    await send(xiaoman)
    // The author's own list shows the post while it waits for review, with the newest first.
    const [{ id, status }] = (await dataOf(xiaoman, '/strategy/user/list?uid=1&type=image-txt')).list
    expect(status).toBe(2)
    // For anybody else the post seems not to exist, whether they read, withdraw or change it.
    for (const answer of [
      await diver.get(`/strategy/detail?id=${id}`),
      await diver.post('/strategy/cancel-apply', { id }),
      await send(diver, { id }),
    ]) {
      expect(answer.message).toBe('没有找到你的这篇攻略')
    }

    await xiaoman.post('/strategy/cancel-apply', { id })
    expect(await dataOf(xiaoman, `/strategy/detail?id=${id}`)).toMatchObject({
      status: 5,
      assets: { img: post.media },
      country_val: '泰国',
      area_val: '卡塔海滩',
      tag_ids: ['4', '1'],
    })

    // Sending it again with its id puts it back into review. Others keep seeing an older post
    // first until the operator approves this one; after that there is nothing left to withdraw.
    await send(xiaoman, { id, title: '旱季的海' })
    const forOthers = async () => (await dataOf(diver, '/strategy/user/list?uid=1&type=image-txt')).list[0]
    expect((await forOthers()).id).not.toBe(id)
    await operate('攻略', id, '通过')
    expect(await forOthers()).toMatchObject({ id, title: '旱季的海' })
    expect((await xiaoman.post('/strategy/cancel-apply', { id })).message).toBe('该攻略不在审核中')
  })

  // Each row spoils one field of the valid post, so the message must come from that field. For the
  // video it is the two files in media; note 22 has to belong to this account, or the answer would
  // be that it wasn't found.
  test.each([
    [{ thumbnails: [] }, '请上传攻略封面'],
    [{ type: 'video' }, '最多可上传一个视频'],
    [{ country_id: 2 }, '请选择打卡地址'],
    [{ tag_ids: [99] }, '没有这个标签'],
    [{ id: 22 }, '该攻略已关闭，不能再修改'],
  ])('is refused with %j', async (changes, message) => {
    expect((await send(xiaoman, changes)).message).toBe(message)
  })
})
