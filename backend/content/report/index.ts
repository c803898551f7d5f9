/*
 * Takes reports of content from users and lets the staff decide on them. A report copies the words
 * and their author when it is made, so later steps don't look the content up again. From then on
 * the record passes through tellReporter at each change of state, and an upheld report also
 * notifies the author. The staff table offers its actions only while a report has no state.
 */
import { MessageCategory, ReportNotice, ReportObject, ReportState } from '../../../src/service/model/kinds.ts'
import { outlivesAccount } from '../../base/belongings.ts'
import { type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Action, StaffTable } from '../../base/operator.ts'
import { type Account, personOf } from '../../base/people.ts'
import { moment } from '../../base/time.ts'
import { notify, paragraphs } from '../../personal/message/notify.ts'
import { findWords } from '../../personal/review/talk.ts'
import { comments } from '../note/reactions.ts'
import { findNote } from '../note/store.ts'

export interface Report {
  readonly id: number
  /** Who reports, and whose content it is. */
  readonly user_id: number
  /**
   * 0 if the content wasn't found. Then there is nobody to penalise.
   */
  readonly cover_user_id: number
  readonly object: number
  readonly object_id: number
  /** 0: the thing itself, not a comment on it. */
  readonly commen_id: number
  readonly describe: string
  /** What was reported, as it read then. */
  readonly words?: string
  /**
   * Missing until the staff decide. tellReporter reads that as open, and rowOf as still to be
   * handled.
   */
  readonly state?: ReportState
  readonly created_at: string
}

export const reports = outlivesAccount<Report>('reports')

/**
 * This is also the list of what can be reported: the endpoint refuses an object that has no name
 * here.
 */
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

type Target = Pick<Report, 'object' | 'object_id' | 'commen_id'>

/** The note, comment or review that is reported. A note that the reporter can't see isn't found, nor are its comments. */
function writtenAt(
  { object, object_id, commen_id }: Target,
  reporter: Account,
): { user_id: number; content: string } | undefined {
  // For a guide the comment's id and kind are enough; object_id isn't compared.
  if (object === ReportObject.guide) return comments.first({ id: commen_id, kind: 'guide' })
  // For everything but notes and guides, the words are found by commen_id alone.
  if (object !== ReportObject.note) return findWords(commen_id)
  const note = findNote(object_id, reporter)
  if (!note) return undefined
  // The comment must belong to this very note, so an id from under another note finds nothing.
  // With 0 the note itself is meant, and its title stands for its words.
  return commen_id
    ? comments.first({ id: commen_id, kind: 'note', item_id: note.id })
    : { user_id: note.user_id, content: note.title }
}

/**
 * Note 20 gives "攻略 20", and comment 7 on it "攻略 20 的评论 7".
 */
const subjectOf = ({ object, object_id, commen_id }: Target) =>
  `${objectNames[object]} ${object_id}${commen_id ? ` 的评论 ${commen_id}` : ''}`

/**
 * Falls back on the subject only if no words were kept; an empty text is quoted as it is.
 */
const quote = (report: Report) => paragraphs(report.words ?? subjectOf(report))

const stateNames: Record<ReportState, string> = {
  [ReportState.open]: '举报成功',
  [ReportState.upheld]: '举报已处理',
  [ReportState.dismissed]: '举报已撤销',
  [ReportState.withdrawn]: '举报已撤销',
}

/**
 * Wants the record as add or change returns it, because title and content_id both follow from its
 * state.
 */
function tellReporter(report: Report): void {
  const { user_id, describe, state = ReportState.open } = report
  const info = { content: quote(report), describe }
  notify(user_id, MessageCategory.report, {
    title: stateNames[state],
    type: ReportNotice.ownReport,
    content_id: state,
    info,
  })
}

export const endpoints: Endpoints = {
  'POST /report/report': ({ account, number, text }) => {
    const target = { object: number('object'), object_id: number('object_id'), commen_id: number('commen_id', 0) }
    if (!objectNames[target.object]) refuse('不能举报这种内容')
    // If nothing is found, the report is kept all the same, with author 0 and without words.
    const written = writtenAt(target, account)
    tellReporter(
      reports.add({
        ...target,
        user_id: account.id,
        // A penalty goes to who wrote it, whomever the app names.
        cover_user_id: written?.user_id ?? 0,
        words: written?.content,
        describe: text('describe', ''),
        created_at: moment(),
      }),
    )
  },
}

/**
 * The state is changed first, so the reporter is told of the new one. The author's notice carries
 * the penalty as its title, and is left out if no author is known.
 */
function uphold(report: Report, penalty: string): void {
  tellReporter(reports.change(report, { state: ReportState.upheld }))
  if (!report.cover_user_id) return
  const info = { title: penalty, content: quote(report) }
  notify(report.cover_user_id, MessageCategory.report, { title: '违规处罚', type: ReportNotice.penalty, info })
}

const actionsOn = (report: Report): Record<string, Action> => ({
  处罚: { asks: ['处罚说明'], run: (penalty = '') => uphold(report, penalty) },
  撤销: () => tellReporter(reports.change(report, { state: ReportState.dismissed })),
})

/**
 * A report with a state has no actions left, so it can't be decided twice from a fresh row.
 */
function rowOf(report: Report) {
  const { id, user_id, cover_user_id, words = '', describe, created_at, state } = report
  return {
    id,
    cells: [
      personOf(user_id).nickname,
      subjectOf(report),
      words.slice(0, 20),
      personOf(cover_user_id).nickname,
      describe,
      created_at,
      state ? stateNames[state] : '待处理',
    ],
    actions: state ? {} : actionsOn(report),
  }
}

export const staffTables: StaffTable[] = [
  {
    title: '举报',
    columns: ['举报人', '内容', '原文', '作者', '原因', '时间', '状态'],
    // toReversed makes a copy, so the stored order stays as it is while the last report is shown
    // first.
    rows: () => reports.list().toReversed().map(rowOf),
  },
]
