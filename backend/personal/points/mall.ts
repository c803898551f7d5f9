import type { PointsGoods, PointsGoodsCard } from '../../../src/service/api/points.ts'
import type * as api from '../../../src/service/MainService.ts'
import { PointsSource, RewardType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { mustBeRunning, stateOf } from '../../base/period.ts'
import { photo, picture } from '../../base/picture.ts'
import { mustBeShown } from '../../base/shown.ts'
import { dailyCollection } from '../../base/store.ts'
import { readDestination } from '../address/index.ts'
import { paragraphs } from '../message/notify.ts'
import { give } from './give.ts'
import { book } from './ledger.ts'
import { categories, type Goods, HOT, seededGoods } from './seed/goods.ts'
import { rewards } from './store.ts'

/** Made once a day, not for each request: a discount that ends "in two hours" would never end. */
const catalogue = dailyCollection('pointsGoods', seededGoods)

const findGoods = (id: number) => catalogue.find(id) ?? refuse('商品不存在')

const takenOf = (goods: Goods) => goods.received + rewards.list({ goods_id: goods.id }).length

const timesOf = ({ id: user_id }: Account, goods: Goods) => rewards.list({ user_id, goods_id: goods.id }).length

const priceOf = ({ points, discount }: Goods) =>
  discount && (!discount.period || stateOf(discount.period) === '进行中') ? discount.points : points

const isPosted = ({ gift }: Goods) => gift.type === RewardType.posted

const cardOf = ({ id, gift, pictures, points }: Goods): Whole<PointsGoodsCard> => ({
  id,
  name: gift.name,
  cover: picture(pictures[0]),
  points,
})

function detailsOf(goods: Goods): string {
  const delivery = isPosted(goods)
    ? '兑换后 7 个工作日内包邮寄出，快递单号可以在“我的快递”里查看。'
    : '兑换后立即到账。'
  const terms = paragraphs(delivery, `每人限兑 ${goods.times} 次，兑换成功后积分不退回。`)
  return `<h4>商品介绍</h4>${paragraphs(goods.about)}<h4>兑换说明</h4>${terms}`
}

function describe(account: Account, goods: Goods): Whole<PointsGoods> {
  const { discount, window } = goods
  return {
    ...cardOf(goods),
    images: goods.pictures.map(photo),
    details: detailsOf(goods),
    type: goods.gift.type,
    discount: discount?.points ?? 0,
    discount_type: discount ? 1 : 0,
    discount_time_type: discount?.period ? 0 : 1,
    discount_start_time: discount?.period?.start_time ?? null,
    discount_end_time: discount?.period?.end_time ?? null,
    conversion_time_type: window ? 0 : 1,
    conversion_start_time: window?.start_time ?? null,
    conversion_end_time: window?.end_time ?? null,
    inventory: goods.inventory,
    received: takenOf(goods),
    exchange: goods.times,
    order_num: timesOf(account, goods),
  }
}

export const endpoints: Endpoints = {
  'GET /points/pagings': ({ page }): AnswerTo<typeof api.getPointsShoppingTitles> => page(categories),

  'GET /points/list': ({ number, page }): AnswerTo<typeof api.getCategoryGoods> => {
    const category = number('paging_id')
    return page(catalogue.list(category === HOT ? {} : { category }), cardOf)
  },

  'GET /points/details': ({ account, number }): AnswerTo<typeof api.getGoodsDetails> =>
    describe(account, findGoods(number('id'))),

  'POST /points/exchange': (call) => {
    const { account, number, text } = call
    const goods = findGoods(number('id'))
    if (goods.window) mustBeRunning(goods.window)
    if (takenOf(goods) >= goods.inventory) refuse('已被抢完')
    if (timesOf(account, goods) >= goods.times) refuse('没有兑换次数了')
    const address = isPosted(goods) ? readDestination(call) : undefined
    const cost = priceOf(goods)
    mustBeShown(call, 'shown_points', String(cost), `所需积分已变为${cost}`)
    const { id, name } = give(account, goods.gift, { goods_id: goods.id, cost, address, remarks: text('remarks', '') })
    book(account, { id, name, source: PointsSource.named, amount: -cost })
  },
}
