/*
 * Gives the staff a table with one row per category that they may write in. The category serves as
 * the row's id, and sending stores a separate notice for each reader.
 */
import { MessageCategory } from '../../../src/service/model/kinds.ts'
import { refuse } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { accounts, ownerOf } from '../../base/people.ts'
import { messages, notify, paragraphs } from './notify.ts'

function send(sub_type: MessageCategory, title = '', text = '', phone = ''): void {
  // `mayBeEmpty` is set for the sake of the phone number, so title and text must be checked here.
  if (!title || !text) refuse('请填写标题和内容')
  const readers = phone ? [ownerOf(phone) ?? refuse('没有这个用户')] : accounts.list().filter(({ deleted }) => !deleted)
  for (const { id } of readers) notify(id, sub_type, { title, content: paragraphs(text), desc: paragraphs(text) })
}

const written = [
  ['系统消息', MessageCategory.system],
  ['活动通知', MessageCategory.activity],
] as const

export const staffTable: StaffTable = {
  title: '通知',
  columns: ['类别', '已发出'],
  rows: () =>
    written.map(([name, sub_type]) => ({
      id: sub_type,
      cells: [name, `${messages.list({ sub_type }).length} 条`],
      actions: {
        发送: {
          asks: ['标题', '内容', '手机号（空：所有人）'],
          mayBeEmpty: true,
          // The answers arrive in the order of `asks`, which must match the parameters of `send`.
          run: (...typed) => send(sub_type, ...typed),
        },
      },
    })),
}
