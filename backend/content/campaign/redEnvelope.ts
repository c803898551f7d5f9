import type { RedEnvelopeCard } from '../../../src/service/api/promotion.ts'
import type * as api from '../../../src/service/MainService.ts'
import { stageOf, wasPaid } from '../../../src/service/model/orderStage.ts'
import { addAmounts, formatFixed } from '../../../src/util/money.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { type Account, accounts } from '../../base/people.ts'
import { PERIOD_COLUMNS, periodActions, periodCells, stateOf } from '../../base/period.ts'
import { picture } from '../../base/picture.ts'
import { collection } from '../../base/store.ts'
import { orders } from '../../order/store.ts'
import { invitations } from '../../personal/account/invitations.ts'
import { giveMoney } from '../../personal/wallet/index.ts'
import { type Envelope, envelopeRules, seededEnvelopes } from './seed/redEnvelopes.ts'

interface Contribution {
  readonly user_id: number
  readonly amount: number
  readonly time: string | null
}

const WAYS: Record<Envelope['way'], { type: number; word: string; contributions(): Contribution[] }> = {
  spend: {
    type: 1,
    word: '消费',
    // Nothing was paid for the gifts that came with an order.
    contributions: () =>
      orders
        .list({ pid: 0 })
        .filter((order) => wasPaid(order) && stageOf(order) !== 'refunded')
        .map(({ user_id, amount, success_time }) => ({ user_id, amount, time: success_time })),
  },
  invite: {
    type: 2,
    word: '邀请',
    contributions: () =>
      invitations.list().map(({ user_id, created_at }) => ({ user_id, amount: 1, time: created_at })),
  },
}

const envelopes = collection<Envelope>('redEnvelopes', seededEnvelopes)

const contributionsTo = ({ way, start_time, end_time }: Envelope) =>
  WAYS[way].contributions().filter(({ time }) => time !== null && start_time <= time && time <= end_time)

const sumOf = (contributions: Contribution[]) => addAmounts(...contributions.map(({ amount }) => amount))

const totalOf = (envelope: Envelope) => addAmounts(envelope.brought, sumOf(contributionsTo(envelope)))

function envelopeCard(envelope: Envelope, viewer: Account | undefined): Whole<RedEnvelopeCard> {
  const { id, name, way, threshold, joined } = envelope
  const contributions = contributionsTo(envelope)
  const participates = joined + new Set(contributions.map(({ user_id }) => user_id)).size
  return {
    id,
    name,
    type: WAYS[way].type,
    image: picture(`red-envelope-${way}-cover`),
    threshold: formatFixed(threshold),
    user_complete_count: sumOf(contributions.filter(({ user_id }) => user_id === viewer?.id)),
    participates,
    join_number: participates,
  }
}

/** The one that the home page shows, with the upright picture that its cards want. */
export function featuredEnvelopes() {
  const running = envelopes.list().filter((envelope) => stateOf(envelope) === '进行中')
  return running.slice(0, 1).map((envelope) => {
    const poster = `red-envelope-${envelope.way}-header` as const
    return { picture: poster, card: { ...envelopeCard(envelope, undefined), image: picture(poster) } }
  })
}

function setTotal(envelope: Envelope, typed: string): void {
  const total = Number(typed)
  if (!Number.isFinite(total) || total < 0) refuse('总进度应为不小于 0 的数字')
  envelopes.change(envelope, { brought: addAmounts(total, -sumOf(contributionsTo(envelope))) })
}

const isDue = (envelope: Envelope) =>
  !envelope.isPaid && stateOf(envelope) === '已结束' && totalOf(envelope) >= envelope.target

/**
 * Gives equal parts to all who have reached the threshold. The people without an account here (`joined`) get some, too:
 * as many of them as can have reached it with the sum that they brought.
 */
function shareOut(envelope: Envelope): void {
  const { name, pot, threshold, brought, joined } = envelope
  const contributions = contributionsTo(envelope)
  const winners = accounts
    .list({ deleted: false })
    .filter(({ id }) => sumOf(contributions.filter(({ user_id }) => user_id === id)) >= threshold)
  const strangers = Math.max(0, Math.min(joined, Math.floor(brought / threshold)))
  const part = Math.floor((pot * 100) / (winners.length + strangers)) / 100
  for (const { id } of winners) giveMoney(id, name, part)
  envelopes.change(envelope, { isPaid: true })
}

export const endpoints: Endpoints = {
  // Envelopes that have ended stay in the list, for people to see how they went.
  'GET /carve/up/list': ({ viewer, page }): AnswerTo<typeof api.redList> =>
    page(envelopes.list(), (envelope) => envelopeCard(envelope, viewer)),

  'GET /carve/up/details': ({ viewer, number }): AnswerTo<typeof api.redInfo> => {
    const envelope = envelopes.find(number('id')) ?? refuse('活动不存在')
    const { way, target, start_time, end_time } = envelope
    return {
      ...envelopeCard(envelope, viewer),
      // The upright picture: the share card shows this one, and would cut off words of the wide picture.
      image: picture(`red-envelope-${way}-header`),
      target: formatFixed(target),
      complete_count: totalOf(envelope),
      start_time,
      end_time,
      assets: [picture(`red-envelope-${way}-header`), picture(`red-envelope-${way}-steps`)],
      details: envelopeRules(envelope),
    }
  },
}

export const staffTable: StaffTable = {
  title: '现金红包',
  columns: ['名称', '方式', '总进度', ...PERIOD_COLUMNS],
  rows: () =>
    envelopes.list().map((envelope) => ({
      id: envelope.id,
      cells: [
        envelope.name,
        WAYS[envelope.way].word,
        `${totalOf(envelope)}/${envelope.target}`,
        ...periodCells(envelope),
      ],
      actions: {
        修改: { asks: ['总进度'], run: (total = '') => setTotal(envelope, total) },
        ...(isDue(envelope) && { 发放红包: () => shareOut(envelope) }),
        ...periodActions(envelope, (period) => envelopes.change(envelope, period)),
      },
    })),
}
