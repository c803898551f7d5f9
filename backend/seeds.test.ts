/*
 * Checks the seeded data as a whole: that dates keep up with the clock, that a restart changes
 * nothing, and that texts and authors fit together. Time moves by faking `Date`, and a restart is
 * played by closing the store and reading again. The tests share one data folder and run in order,
 * so the first, which needs data that nobody has changed, has to stay ahead of those that write.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ProductType } from '../src/service/model/kinds.ts'
import { closeStore } from './base/store.ts'
import { DAY, dayIn, HOUR } from './base/time.ts'
import { comments } from './content/note/reactions.ts'
import { notes } from './content/note/store.ts'
import { seededNumber } from './order/seed.ts'
import { hangUp } from './personal/chat/connections.ts'
import { chatAs } from './personal/chat/testing.ts'
import { replies, reviews } from './personal/review/index.ts'
import { logIn, visitor } from './testing.ts'

/**
 * Timers stay real, so requests still finish. `Date.now()` is read before the new clock is set, so
 * steps add up: HOUR and then DAY leave the clock 25 hours ahead.
 */
const pass = (time: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + time })

// Brings the real clock back, or the next test would start at the shifted time.
afterEach(() => vi.useRealTimers())

/** Endpoints that list what people have done. */
const PAST = [
  ...['/order/mineV2?page_size=200', '/order/mineV2?type=7', '/custom/lists', '/order/trip/list', '/invoice/orders'],
  ...['/user/profile', '/user/info/list', '/address/list', '/user/wallet/logList?type=1', '/fund/outLog'],
  ...['/integral/list', '/special/prizes', '/strategy/list?uid=1', '/hotel/comments?id=1', '/msg/index'],
  ...['/strategy/message/users', '/consults/groupMsg?group=letters-1-2'],
]

test('as long as nobody has changed anything, the seeded past ends today', async () => {
  const newestNote = async () => (await visitor.get('/strategy/list')).data.result[0].created_at
  // The answer isn't needed: this read comes before the clock moves, so that the check below is
  // about data already used ten days earlier.
  await newestNote()
  pass(10 * DAY)
  expect((await newestNote()) > dayIn(-2)).toBe(true)
})

test.each(['/integral/list', '/msg/list_v2?sub_type=4'])('what %s tells of was not done by the clock', async (list) => {
  const rows: { created_at: string }[] = (await (await logIn()).get(list)).data.result
  // The last two characters are the seconds. Among 20 rows at least 11 different values are
  // needed, and an empty list fails as well, since 0 is not greater than 0.
  expect(new Set(rows.map(({ created_at }) => created_at.slice(-2))).size).toBeGreaterThan(rows.length / 2)
})

test('what people did stays as it was, with all around it: after a restart, and on the next day', async () => {
  // At noon, so that no deadline passes during the first day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(12) })
  // The steps up to the cancelled order leave traces of several kinds, so that the comparison
  // covers changed data and not just the seed.
  const app = await chatAs()
  app.send(2, '明天见')
  hangUp()
  await app.post('/signIn/check')
  await app.get('/address/delete?id=1')
  await app.get(`/order/cancel?order_id=${seededNumber(ProductType.tour, 0)}`)
  // On the next day the unpaid orders have expired, and notices tell of it. From then on nothing changes by itself.
  pass(DAY)
  const read = async () => {
    const answers = await Promise.all(PAST.map(app.get))
    // Two identical refusals would count as equal further down, so an answer without data has to
    // fail here.
    expect(answers.filter(({ data }) => !data)).toEqual([])
    return answers
  }
  const before = await read()

  // The first step goes from noon to 13:00 on the same day, the second to 13:00 on the day after.
  // Each follows a closed store, so both also test a restart.
  for (const time of [HOUR, DAY]) {
    closeStore()
    pass(time)
    expect(await read()).toEqual(before)
  }
}, 30_000)

test('what people delete is missing nowhere else after a restart', async () => {
  const app = await logIn()
  // Notes go through the app's endpoint, one after the other, while reviews are removed directly
  // from their collection.
  for (const { id } of notes.list({ user_id: 1 })) await app.post('/strategy/del', { id })
  for (const review of reviews.list({ user_id: 1 })) reviews.remove(review)
  closeStore()
  const answers = await Promise.all(PAST.map(app.get))
  expect(answers.filter(({ data }) => !data)).toEqual([])
})

test('no two people say the same on one page', () => {
  // Maps a page's key to the texts on it. Comments include their parent in the key, so answers
  // under different comments may be alike.
  const pages = new Map<string, string[]>()
  const write = (page: string, { content }: { content: string }) =>
    pages.set(page, [...(pages.get(page) ?? []), content])
  for (const review of reviews.list()) write(`${review.kind} ${review.product_id}`, review)
  for (const reply of replies.list()) write(`review ${reply.review_id}`, reply)
  for (const comment of comments.list()) write(`${comment.kind} ${comment.item_id} ${comment.parent_id}`, comment)
  // Three texts with two alike make a set of 2, and 2 < 3 reports the page. Comparing with an
  // empty list shows the offending pages when the test fails.
  expect([...pages].filter(([, texts]) => new Set(texts).size < texts.length)).toEqual([])
})

test('nobody answers by name under their anonymous review', () => {
  // Signed reviews map to 0, which matches no reply as long as no user has that id. So authors may
  // answer under reviews that carry their name.
  const authors = new Map(reviews.list().map(({ id, anonymous, user_id }) => [id, anonymous ? user_id : 0]))
  expect(replies.list().filter(({ review_id, user_id }) => authors.get(review_id) === user_id)).toEqual([])
})

test('a seeded streak goes on with the next day, and ends with a gap', async () => {
  // Noon keeps the steps of whole days well away from midnight.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(12) })
  const app = await logIn()
  const streak = async () => (await app.get('/signIn/getConfig')).data.day_num
  const today = await streak()
  expect(today).toBeGreaterThan(1)
  pass(DAY)
  await app.post('/signIn/check')
  expect(await streak()).toBe(today + 1)
  // The last check-in was two days ago now, so the day between has none and the streak is broken.
  pass(2 * DAY)
  expect(await streak()).toBe(0)
})

test('offers run however old the data are', async () => {
  pass(60 * DAY)
  expect((await visitor.get('/activity/list')).data.total).toBeGreaterThan(5)
})
