import { expect, test } from 'vitest'
import { MessageCategory } from '@/service/model/kinds'
import { listButtons, newestFirst } from './centre/buttons'
import { canSendTo, previewOf } from './centre/conversationRules'
import { cardOf } from './notice/notices'
import { wordOf } from './notice/subjects'

const user = { id: 2, nickname: '', avatar: '' }

test('categories are sorted by their newest notice; others keep their order', () => {
  const [earlier, later] = [{ time: '2026-05-01 08:00:00' }, { time: '2026-05-01 20:00:00' }]
  const first = newestFirst(listButtons, { article: later, favorite: earlier, report: { time: '' } })
  const second = newestFirst(first, { article: later, favorite: later, wallet: earlier })
  expect(second.map(({ title }) => title)).toEqual([
    '审核通知',
    '收藏消息',
    '钱包消息',
    '收到的赞',
    '评论/回复',
    '举报消息',
  ])
})

test.each([
  [1, 0, true],
  [3, 0, false],
  [3, 2, true],
  [3, 3, true],
  [3, 4, false],
  [2, 1, false],
  [undefined, 1, false],
] as const)('who_status %s with the relation %s lets the user write: %s', (who_status, is_follow, may) => {
  expect(canSendTo({ ...user, who_status, is_follow })).toBe(may)
})

test.each([
  ['a.webp', '[图片]'],
  ['a.mp4', '[视频]'],
  ['a.JPG', 'a.JPG'],
])('the last letter %s reads %s', (text, preview) => {
  expect(previewOf({ ...user, text })).toBe(preview)
})

test.each([
  [1, MessageCategory.like, '攻略'],
  [104, MessageCategory.favourite, '接送机评论'],
  [8, MessageCategory.comment, ''],
  [108, MessageCategory.comment, '商城评论'],
  [109, MessageCategory.favourite, ''],
  [201, MessageCategory.like, ''],
])('content of kind %i in list %i is called "%s"', (type, category, word) => {
  expect(wordOf({ id: 1, type }, category)).toBe(word)
})

test.each([
  [2, 1, '举报已处理'],
  [2, 3, '举报已撤销'],
  [2, 7, '举报成功'],
  [1, 2, '违规处罚'],
  [5, 1, '举报成功'],
])('a report notice of type %i in state %i is headed %s', (type, content_id, heading) => {
  expect(cardOf({ id: 1, type, content_id }, MessageCategory.report).heading).toBe(heading)
})
