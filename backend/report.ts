import { ReportObject } from '../src/service/kinds.ts'
import { type Endpoints, refuse } from './base/endpoint.ts'
import type { Desk } from './base/operator.ts'
import { accounts } from './base/people.ts'
import { collection } from './base/store.ts'
import { moment } from './base/time.ts'

export interface Report {
  readonly id: number
  /** Who reports, and whose content it is. */
  readonly user_id: number
  readonly cover_user_id: number
  readonly object: number
  readonly object_id: number
  /** 0: the thing itself, not a comment on it. */
  readonly commen_id: number
  readonly describe: string
  readonly created_at: string
}

export const reports = collection<Report>('reports')

const objectNames: Partial<Record<number, string>> = {
  [ReportObject.note]: '攻略',
  [ReportObject.guide]: '指南',
  [ReportObject.tour]: '套餐',
  [ReportObject.destination]: '目的地',
  [ReportObject.transfer]: '接送机',
  [ReportObject.ferry]: '船票',
  [ReportObject.goods]: '商品',
  [ReportObject.visa]: '签证',
}

export const endpoints: Endpoints = {
  'POST /report/report': ({ account, number, text }) => {
    const object = number('object')
    if (!objectNames[object]) refuse('不能举报这种内容')
    reports.add({
      user_id: account.id,
      cover_user_id: number('cover_user_id', 0),
      object,
      object_id: number('object_id'),
      commen_id: number('commen_id', 0),
      describe: text('describe', ''),
      created_at: moment(),
    })
  },
}

const nameOf = (id: number) => accounts.find(id)?.nickname ?? ''

function rowOf({ id, user_id, cover_user_id, object, object_id, commen_id, describe, created_at }: Report) {
  const subject = `${objectNames[object]} ${object_id}${commen_id ? ` 的评论 ${commen_id}` : ''}`
  return { id, cells: [nameOf(user_id), subject, nameOf(cover_user_id), describe, created_at] }
}

export const desks: Desk[] = [
  {
    title: '举报',
    columns: ['举报人', '内容', '作者', '原因', '时间'],
    rows: () => reports.list().toReversed().map(rowOf),
  },
]
