/*
 * Follows notices from the action that causes them to the list in which their reader finds them.
 * The two accounts log in once, and the tests share their data, so likes, deletions and reports of
 * one test are still there in the next. That is why unread counts are compared with values taken
 * just before, and new notices are looked for at the top of a list. Staff actions go through
 * `operate`, users' actions through the same addresses that the app calls.
 */
import { expect, test } from 'vitest'
import { MessageCategory, ProductType } from '../../../src/service/model/kinds.ts'
import { REFUSED } from '../../base/endpoint.ts'
import { reports } from '../../content/report/index.ts'
import { seededNumber } from '../../order/seed.ts'
import { logIn, operate } from '../../testing.ts'

const [owner, other] = [await logIn(), await logIn('13800138001')]

const listOf = async (category: MessageCategory, app = owner, page = 1) =>
  (await app.get(`/msg/list_v2?sub_type=${category}&page=${page}`)).data
/**
 * This loads the first page, so it also marks the category as read.
 */
const newest = async (category: MessageCategory, app = owner) => (await listOf(category, app)).result[0]
const index = async () => (await owner.get('/msg/index')).data
const unread = async () => (await owner.post('/v1/appQuery10s')).data.msg_num

test('the first page of a list marks its category as read, a later one does not', async () => {
  // The counts before anything is read, against which the later ones are measured.
  const { star, comment } = await index()
  await listOf(MessageCategory.like, owner, 2)
  expect((await index()).star.num).toBe(star.num)
  await listOf(MessageCategory.like)
  expect(star.num).toBeGreaterThan(0)
  // The title outlives the reading, and the comments are untouched because only the category asked
  // for is marked.
  expect(await index()).toMatchObject({ star: { num: 0, title: star.title }, comment })
})

test('a reminder that is off counts nothing, and on again it does', async () => {
  const [all, { comment, private: letters }] = [await unread(), await index()]
  // Switches comments and letters together; a second call puts both back.
  const flip = () =>
    Promise.all(
      [MessageCategory.comment, MessageCategory.letter].map((sub_type) => owner.post('/msg/msg_remind', { sub_type })),
    )
  await flip()
  // Switching off hides both kinds from the total but marks nothing as read, so the old total
  // returns after the second flip.
  expect([await unread(), (await index()).comment.num]).toEqual([all - comment.num - letters, 0])
  await flip()
  expect(await unread()).toBe(all)
})

test('only its reader deletes a notice', async () => {
  const { id } = await newest(MessageCategory.system)
  expect((await other.post('/msg/remove', { msg_id: id })).code).toBe(REFUSED)
  await owner.post('/msg/remove', { msg_id: id })
  expect((await newest(MessageCategory.system)).id).not.toBe(id)
})

test('an author hears of a like once, and nothing of their own', async () => {
  // `tellAuthor` finds the first notice again and adds no second one. The author's own like below
  // is dropped because reader and actor are the same, which leaves a total of 1.
  for (const _ of [1, 2, 3]) await owner.get('/strategy/star?id=15')
  await other.get('/strategy/star?id=15')
  expect(await listOf(MessageCategory.like, other)).toMatchObject({
    total: 1,
    result: [{ type: 1, tid: 15, userInfo: { id: 1 } }],
  })
})

test('a reply goes to whom it answers, and loses its subject with the note', async () => {
  await other.post('/strategy/comment', { id: 19, content: '几点出发？' })
  expect(await newest(MessageCategory.comment)).toMatchObject({ type: 1, tid: 19, content: '几点出发？' })
  const [{ id }] = (await owner.get('/strategy/comments?id=19')).data.result
  await owner.post('/strategy/comment/reply', { id, content: '八点' })
  // The type is 1 for a note plus 100 for a comment on it; `tid` remains the id of the note, not
  // of the comment.
  const reply = { type: 101, tid: 19, content: '八点', o_content: '几点出发？' }
  expect(await newest(MessageCategory.comment, other)).toMatchObject({ ...reply, info: { title: expect.any(String) } })
  await owner.post('/strategy/del', { id: 19 })
  // The notice itself stays. Its subject is looked up at each reading, and a deleted note yields
  // an empty list.
  expect((await newest(MessageCategory.comment, other)).info).toEqual([])
})

test('orders, payouts and decisions on posts tell whom they concern', async () => {
  const order_sn = seededNumber(ProductType.tour, 1)
  // `operate` takes the title of a staff table, the id of a row, the name of an action and then
  // what the staff types.
  await operate('订单', order_sn, '确认订单')
  expect(await newest(MessageCategory.order)).toMatchObject({ title: '订单已确认', order_sn, product_type: 1 })
  await owner.get(`/order/cancel?order_id=${seededNumber(ProductType.tour, 0)}`)
  expect((await newest(MessageCategory.order)).title).toBe('订单已取消')
  await operate('提现', 1, '打款失败')
  expect((await newest(MessageCategory.wallet)).content).toContain('50.00')
  await operate('攻略', 20, '驳回')
  expect((await newest(MessageCategory.moderation)).title).toBe('你的攻略未通过审核')
})

test('a report that is upheld penalises who wrote it, whomever the app named', async () => {
  // The app names user 5, but the penalty has to reach the owner, who wrote note 23.
  await other.post('/report/report', { object: 1, object_id: 23, cover_user_id: 5, describe: '盗图' })
  expect(await newest(MessageCategory.report, other)).toMatchObject({ type: 2, content_id: 0 })
  await operate('举报', reports.list()[0]?.id ?? 0, '处罚', '警告一次')
  // The reporter's notices have type 2, with `content_id` 0 for an open report and 1 for an upheld
  // one. The penalised author gets type 1.
  expect(await newest(MessageCategory.report, other)).toMatchObject({ content_id: 1, info: { describe: '盗图' } })
  expect(await newest(MessageCategory.report)).toMatchObject({ type: 1, info: { title: '警告一次' } })
})

test('a report does not give away a note that is hidden', async () => {
  await other.post('/report/report', { object: 1, object_id: 21, describe: '看看' })
  // A reporter gets to see only a label with the note's id, not its text.
  expect((await newest(MessageCategory.report, other)).info.content).toBe('<p>攻略 21</p>')
})

test('the staff writes to one user or to all, in plain words', async () => {
  // An empty phone number addresses everybody. The next notice names the owner's number, so the
  // other account still has this one on top, with `<` and `>` turned into the character codes 60
  // and 62.
  await operate('通知', MessageCategory.activity, '发送', '周年庆', '<b>全场</b>', '')
  await operate('通知', MessageCategory.activity, '发送', '只给你', '生日快乐', '13800138000')
  expect((await newest(MessageCategory.activity)).title).toBe('只给你')
  expect((await newest(MessageCategory.activity, other)).content).toBe('<p>&#60;b&#62;全场&#60;/b&#62;</p>')
})
