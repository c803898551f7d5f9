import type { LotteryProduct, Prize } from '../../../src/service/api/campaign.ts'
import type * as api from '../../../src/service/MainService.ts'
import { PointsSource, ProductType } from '../../../src/service/model/kinds.ts'
import { parseTime } from '../../../src/util/time.ts'
import { ofAccount } from '../../base/belongings.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { type Account, personOf } from '../../base/people.ts'
import { mustBeRunning, PERIOD_COLUMNS, periodActions, periodCells, stateOf } from '../../base/period.ts'
import { picture, thumbnail } from '../../base/picture.ts'
import { dailyCollection, type Row } from '../../base/store.ts'
import { dayIn, HOUR, momentAt } from '../../base/time.ts'
import { countOf, findOffer, giveCoupon, offeredCoupon } from '../../personal/coupon/index.ts'
import { isTold, LISTED_WINNERS, pickByChance } from '../../personal/points/chance.ts'
import { give, tellOfParcel } from '../../personal/points/give.ts'
import { book } from '../../personal/points/ledger.ts'
import { posted } from '../../personal/points/seed/gifts.ts'
import { giveMoney } from '../../personal/wallet/index.ts'
import { type Product, productsOf } from './products.ts'
import {
  BLANK,
  lotteryCoupons,
  lotteryRules,
  type PrizeSeed,
  prizes,
  seededDraws,
  seededLotteries,
} from './seed/lotteries.ts'

const FREE_DRAWS = 3

const TABS = [
  { id: ProductType.tour, name: '海岛玩乐' },
  { id: ProductType.ferry, name: '船票' },
  { id: ProductType.transfer, name: '机场接送' },
]

const background = {
  special_back: picture('lottery-special-back'),
  title_back: picture('lottery-title-back'),
  turntable_back: picture('lottery-turntable-back'),
  turntable: picture('lottery-turntable'),
  turntable_but: picture('lottery-turntable-but'),
  award_list: picture('lottery-award-list'),
  award_show: picture('lottery-award-show'),
  package: picture('lottery-package'),
  selected: picture('lottery-selected'),
  no_selected: picture('lottery-no-selected'),
  coupon_style: picture('lottery-coupon-style'),
  click_claim: picture('lottery-click-claim'),
}

interface OfUser extends Row {
  readonly user_id: number
  readonly special_id: number
}

interface Draw extends OfUser {
  readonly prize_id: number
  /** In milliseconds. */
  readonly drawn_at: number
}

const lotteries = dailyCollection('lotteries', seededLotteries)

const draws = ofAccount<Draw>('lotteryDraws', () =>
  seededDraws.map(([user_id, special_id, prize_id, hours], place) => {
    const start = parseTime(seededLotteries().find(({ id }) => id === special_id)?.start_time)
    return { id: place + 1, user_id, special_id, prize_id, drawn_at: Number(start) + hours * HOUR + place * 7000 }
  }),
)

/** Whoever shares the lottery gets an extra draw, once a day. */
const extraDraws = ofAccount<OfUser & { day: string }>('lotteryExtraDraws')

const findLottery = (id: number) => lotteries.find(id) ?? refuse('活动不存在')

const ownIn = (lottery: Row, account: Account) => ({ user_id: account.id, special_id: lottery.id })

function drawsLeft(lottery: Row, account: Account): number {
  const own = ownIn(lottery, account)
  return FREE_DRAWS + extraDraws.list(own).length - draws.list(own).length
}

const prizeOf = ({ prize_id }: Draw) => prizes.find(({ id }) => id === prize_id) ?? BLANK

/** The newest first. */
const winningDraws = (match: Partial<Draw>) =>
  draws
    .list(match)
    .filter((draw) => isTold(draw) && prizeOf(draw) !== BLANK)
    .toReversed()

const describePrize = (prize: PrizeSeed): Whole<Prize> => ({
  details_id: prize.id,
  name: prize.rank,
  assets: { name: prize.name, image: picture(prize.picture) },
})

/** Everybody can read the list of winners. So it has only the first and last letter of their names. */
function winnerOf(draw: Draw) {
  const letters = [...personOf(draw.user_id).nickname]
  return { user: `${letters[0] ?? ''}***${letters.at(-1) ?? ''}`, name: prizeOf(draw).name }
}

const describeProduct = ({ type, id, name, cover, price, markup }: Product): Whole<LotteryProduct> => ({
  ass_type: type,
  ass_id: id,
  subject_name: name,
  min_price: price,
  markup,
  thumbnails: { w82_h82: { url: thumbnail(cover) } },
  thumbnails_v2: { w88_h75: { url: thumbnail(cover) } },
})

function handOut(account: Account, { id, name, coupon, points, yuan }: PrizeSeed, occasion: string): void {
  if (coupon) giveCoupon(account, coupon)
  else if (points) book(account, { source: PointsSource.named, name: occasion, amount: points })
  else if (yuan) giveMoney(account.id, `${occasion} · ${name}`, yuan)
  else {
    give(account, posted(name), { prize_id: id })
    tellOfParcel(account, name, occasion, '活动页的“我的中奖记录”')
  }
}

export const endpoints: Endpoints = {
  'GET /special/details': ({ viewer, number }): AnswerTo<typeof api.activityInfo> => {
    const lottery = lotteries.find(number('id'))
    if (!lottery) return []
    return {
      name: lottery.name,
      background,
      background_colour: '#4a2f94',
      font_colour: '#ee3f77',
      number: viewer ? drawsLeft(lottery, viewer) : FREE_DRAWS,
      activity_start_time: lottery.start_time,
      activity_end_time: lottery.end_time,
      activity_rules: lotteryRules,
      pagings: TABS.map((tab) => ({ ...tab, sales: productsOf(tab.id).reduce((sum, { sales }) => sum + sales, 0) })),
      // A coupon's `details_id` says which lottery lists it.
      coupon: lotteryCoupons.map((id) => ({
        ...offeredCoupon(findOffer(id), viewer),
        details_id: lottery.id,
        receive: countOf(viewer, id) > 0,
      })),
      prize: prizes.map(describePrize),
      winning_list_d: winningDraws({ special_id: lottery.id }).slice(0, LISTED_WINNERS).map(winnerOf),
    }
  },

  'GET /special/activity/list': ({ number, page }): AnswerTo<typeof api.activityPackageList> => {
    findLottery(number('special_id'))
    const tab = TABS.find(({ id }) => id === number('paging_id')) ?? refuse('没有这个分类')
    return page(productsOf(tab.id), describeProduct)
  },

  'GET /special/lottery/program': ({ account, number }): AnswerTo<typeof api.lotteryProgram> => {
    const lottery = findLottery(number('special_id'))
    mustBeRunning(lottery)
    if (drawsLeft(lottery, account) <= 0) refuse('无抽奖次数了')
    const own = ownIn(lottery, account)
    // The rules promise that the first draw wins.
    const prize = pickByChance(draws.first(own) ? prizes : prizes.filter((one) => one !== BLANK))
    if (prize !== BLANK) handOut(account, prize, `${lottery.name}抽奖`)
    const draw = draws.add({ ...own, prize_id: prize.id, drawn_at: Date.now() })
    return { identification: draw.id, number: drawsLeft(lottery, account) }
  },

  'GET /special/lottery/result': ({ account, number }): AnswerTo<typeof api.lotteryResult> => {
    const own = ownIn(findLottery(number('special_id')), account)
    const draw = draws.first({ ...own, id: number('identification') }) ?? refuse('没有这次抽奖')
    return { info: isTold(draw) ? { id: draw.prize_id } : [] }
  },

  'GET /special/share': ({ account, number }): AnswerTo<typeof api.activityShare> => {
    const lottery = findLottery(number('special_id'))
    const today = { ...ownIn(lottery, account), day: dayIn(0) }
    if (stateOf(lottery) === '进行中' && !extraDraws.first(today)) extraDraws.add(today)
    return { number: drawsLeft(lottery, account) }
  },

  'GET /special/prizes': ({ account, page }): AnswerTo<typeof api.myGift> =>
    page(
      winningDraws({ user_id: account.id }).map((draw) => ({
        special_details_info: describePrize(prizeOf(draw)),
        created_at: momentAt(draw.drawn_at),
      })),
    ),

  'POST /coupon/subject/receive': ({ account, number }) => {
    mustBeRunning(findLottery(number('special_subject_details_id')))
    const id = lotteryCoupons.find((one) => one === number('id')) ?? refuse('这张优惠券不能领取')
    if (countOf(account, id) > 0) refuse('你已经领过这张券了')
    giveCoupon(account, id)
  },
}

export const staffTable: StaffTable = {
  title: '抽奖专题',
  columns: ['名称', '链接', ...PERIOD_COLUMNS, '抽奖次数'],
  rows: () =>
    lotteries.list().map((lottery) => ({
      id: lottery.id,
      cells: [
        lottery.name,
        `/home/activity?${lottery.id}`,
        ...periodCells(lottery),
        draws.list({ special_id: lottery.id }).length,
      ],
      actions: periodActions(lottery, (period) => lotteries.change(lottery, period)),
    })),
}
