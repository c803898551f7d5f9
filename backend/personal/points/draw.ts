import type * as api from '../../../src/service/MainService.ts'
import { PointsSource, RewardType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import { icon } from '../../base/icon.ts'
import { type Account, accounts, maskedPhone } from '../../base/people.ts'
import { mustBeRunning } from '../../base/period.ts'
import { picture } from '../../base/picture.ts'
import { dailyCollection } from '../../base/store.ts'
import { dayIn, newestFirst } from '../../base/time.ts'
import { isTold, LISTED_WINNERS, pickByChance } from './chance.ts'
import { give, tellOfParcel } from './give.ts'
import { book } from './ledger.ts'
import {
  earlierWinners,
  findPrize,
  type Lottery,
  type Prize,
  prizesOf,
  rulesOf,
  seededLotteries,
} from './seed/lotteries.ts'
import { type Draw, draws, rewards } from './store.ts'

export const lotteries = dailyCollection('pointsActivities', seededLotteries)

const findLottery = (id: number) => lotteries.find(id) ?? refuse('活动不存在')

const ownIn = (lottery: Lottery, account: Account) => ({ user_id: account.id, activity_id: lottery.id })

const drawsLeft = (lottery: Lottery, account: Account) =>
  lottery.drawsADay -
  draws.list({ ...ownIn(lottery, account), day: dayIn(0) }).flatMap(({ prize_ids }) => prize_ids).length

const isWin = (prize: Prize) => !!prize.gift

/** Every user can read this list, so the winners' phone numbers are masked. */
function winnersOf({ id: activity_id }: Lottery) {
  const latest = draws
    .list({ activity_id })
    .filter(isTold)
    .reverse()
    .flatMap(({ user_id, prize_ids }) =>
      prize_ids.map((id): [string, number] => [accounts.find(user_id)?.phone ?? '', id]),
    )
  const wins = prizesOf(activity_id).filter(isWin)
  return [...latest, ...earlierWinners]
    .flatMap(([phone, lottery_prize_id]) => {
      const prize = wins.find(({ id }) => id === lottery_prize_id)
      return prize ? [{ lottery_prize_id, phone: maskedPhone(phone), prize_name: prize.name }] : []
    })
    .slice(0, LISTED_WINNERS)
}

const titleOf = ({ gift }: Prize) => gift?.name ?? '下次好运'

function describeResult({ prize_ids }: Draw) {
  const drawn = prize_ids.flatMap((id) => findPrize(id) ?? [])
  // Blanks, which win nothing, are shown only if there is nothing else: then one of them.
  const shown = drawn.some(isWin) ? drawn.filter(isWin) : drawn.slice(0, 1)
  // The small tiles of ten draws have no room for the full names.
  const nameOf = ({ name, gift }: Prize) => (drawn.length === 1 && gift ? gift.name : name)
  return {
    list: shown.map((prize) => ({ icon: icon(prize.icon), prize_name: nameOf(prize) })),
    last_prize_id: shown.at(-1)?.id ?? null,
  }
}

export const endpoints: Endpoints = {
  'GET /points/lottery/list': (): AnswerTo<typeof api.getPointsDrawType> => ({
    result: lotteries.list().map(({ id, name }) => ({ id, name })),
  }),

  'GET /points/lottery/details': ({ account, number }): AnswerTo<typeof api.getPointsDrawDetail> => {
    const lottery = findLottery(number('id'))
    return {
      prize: prizesOf(lottery.id).map((prize) => ({ id: prize.id, name: prize.name, title: titleOf(prize) })),
      order: winnersOf(lottery),
      integral: lottery.cost,
      user_info: { integral: account.points },
      quantity: lottery.drawsADay,
      auth_quantity: drawsLeft(lottery, account),
      background_image: lottery.wheel ? picture(lottery.wheel) : null,
      activity_start_time: lottery.start_time,
      activity_end_time: lottery.end_time,
    }
  },

  'GET /points/lottery/rule': ({ number }): AnswerTo<typeof api.getPointsDrawRule> => ({
    rule: rulesOf(findLottery(number('id'))),
  }),

  'GET /points/lottery/prize': ({ account, number }): AnswerTo<typeof api.sendPointsDrawPrize> => {
    const lottery = findLottery(number('lottery_id'))
    const times = [1, 10].find((allowed) => allowed === number('num')) ?? refuse('只能抽 1 次或 10 次')
    mustBeRunning(lottery)
    if (drawsLeft(lottery, account) < times) refuse('抽奖次数不足')
    const entry = book(account, { source: PointsSource.draw, amount: -lottery.cost * times })

    const own = ownIn(lottery, account)
    const prizes = prizesOf(lottery.id)
    // The rules promise that the first draw wins.
    const among = (turn: number) => (turn > 0 || draws.first(own) ? prizes : prizes.filter(isWin))
    const drawn = Array.from({ length: times }, (_, turn) => pickByChance(among(turn)))
    for (const { id, gift } of drawn) {
      if (gift) give(account, gift, { parent_id: entry.id, prize_id: id, cost: lottery.cost })
      if (gift?.type === RewardType.posted)
        tellOfParcel(account, gift.name, `积分抽奖${lottery.name}`, '抽奖页的“中奖记录”')
    }
    const draw = draws.add({ ...own, prize_ids: drawn.map(({ id }) => id), day: dayIn(0), drawn_at: Date.now() })
    return { identification: draw.id, quantity: drawsLeft(lottery, account) }
  },

  'GET /points/lottery/result': ({ account, number }): AnswerTo<typeof api.getPointsDrawPrizeResult> => {
    const draw = draws.first({ user_id: account.id, id: number('identification') }) ?? refuse('没有这次抽奖')
    return isTold(draw) ? { retry: 0, ...describeResult(draw) } : { retry: 1, list: [], last_prize_id: null }
  },

  'GET /points/lottery/orders': ({ account, page }): AnswerTo<typeof api.getWinningRecordList> =>
    page(
      newestFirst(rewards.list({ user_id: account.id }))
        .filter(({ prize_id }) => prize_id)
        .map(({ id, name, created_at }) => ({ id, name, created_at })),
    ),
}
