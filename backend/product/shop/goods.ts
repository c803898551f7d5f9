/*
 * Serves the shop's lists, detail pages, favourites and reviews. Wares come from the catalogue,
 * and goodsCard turns one into the short form that lists and favourites share, with prices worked
 * out for the viewer. The detail record extends that card with live stock, guarantees and the
 * newest review. On loading, the module also registers its seeded reviews, previews and favourites
 * with the shared services, so importing it has effects beyond the endpoints.
 */
import { unitPriceOf } from '../../../src/booking/variant.ts'
import type { Goods, GoodsCard, Guarantee } from '../../../src/service/api/shop.ts'
import type * as api from '../../../src/service/MainService.ts'
import { FavouriteType, NoticeSubject, ProductType } from '../../../src/service/model/kinds.ts'
import { formatAmount, formatFixed } from '../../../src/util/money.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { hasWords } from '../../base/hasWords.ts'
import type { Account } from '../../base/people.ts'
import { photo, picture, video } from '../../base/picture.ts'
import { addPreview } from '../../base/previews.ts'
import { nth } from '../../base/seededRandom.ts'
import { bestCouponPrice } from '../../personal/coupon/index.ts'
import { isFavourite, listFavourites, toggleFavourite } from '../../personal/favourite/index.ts'
import { reviewsOf, seedReviews } from '../../personal/review/index.ts'
import { reviewTalk } from '../../personal/review/talk.ts'
import { findWare, piecesLeft, type Ware, wareOnSale, wares } from './catalogue.ts'
import { categories } from './seed/plan.ts'
import { goodsReviews } from './seed/reviews.ts'

seedReviews('goods', goodsReviews)
// A ware that isn't found gives no preview instead of a refusal.
addPreview(NoticeSubject.goods, (id) => {
  const ware = wareOnSale(id)
  return ware && { title: ware.name, cover: picture(ware.pictures[0]) }
})
const talk = reviewTalk('goods')

const GENUINE = { name: '正品保证', detail: '产地直采，每一批都有检验记录，假一赔十。' }
const INSURED = { name: '破损包赔', detail: '运输中破损的，签收后 48 小时内联系客服，免费补寄或全额退款。' }
const RETURNABLE = { name: '七天无理由', detail: '签收后七天内，不影响再次销售的商品可以联系客服退货。' }

/**
 * Snacks lose the seven-day return, and a ware marked as without guarantees gets none at all.
 */
function guaranteesOf({ withoutGuarantees, shelves }: Ware): Whole<Guarantee>[] {
  if (withoutGuarantees) return []
  return shelves.includes('snacks') ? [GENUINE, INSURED] : [RETURNABLE, GENUINE, INSURED]
}

/** Varied, so that columns don't align. */
const CARD_HEIGHTS = [800, 800, 800, 920, 860, 760, 900]

/**
 * The card shows the lowest unit price among the variants, and beside it the best price with a
 * coupon for this viewer, who may not be logged in. A ware that takes no coupons has 0 there.
 * Prices are strings, so they become numbers before they are compared. At least one variant must
 * exist, because the minimum of nothing is Infinity.
 */
function goodsCard(ware: Ware, viewer: Account | undefined): Whole<GoodsCard> {
  const { id, name, pictures, sales, articles, withoutCoupons } = ware
  const lowest = Math.min(...articles.map((article) => Number(unitPriceOf(article))))
  const use = { product_type: ProductType.goods, product_id: id }
  const reduced = withoutCoupons ? 0 : bestCouponPrice(use, lowest, viewer)
  // Ids begin at 1 and heights at 0, hence the subtraction. The height follows from the id, so a
  // ware's card keeps its shape in every list.
  const image = picture(pictures[0], nth(CARD_HEIGHTS, id - 1))
  return { id, name, image, sales, prices: formatFixed(lowest), dis_price: formatAmount(reduced) }
}

const detailsOf = ({ about, pictures }: Ware) =>
  `<p>${about}</p>${pictures.map((name) => `<p><img src="${photo(name)}"></p>`).join('')}` +
  '<p>付款后 48 小时内发货，目前只寄往中国大陆地区。</p>'

/**
 * The card is spread first, so that the full photo replaces its cropped image. Each variant is
 * copied with the pieces left now, since the article itself still holds the stock it began with.
 * The location falls back to -1 only when it is absent, so a 0 is kept.
 */
function goodsRecord(call: Call, ware: Ware): Whole<Goods> {
  const { id } = ware
  return {
    ...goodsCard(ware, call.viewer),
    image: photo(ware.pictures[0]),
    covers: ware.pictures.map(photo),
    video: ware.video ? video(ware.video) : null,
    tags: guaranteesOf(ware),
    use_coupon: Number(!ware.withoutCoupons),
    comments: talk.newest(call, id, 1),
    comments_count: reviewsOf({ kind: 'goods', product_id: id }).length,
    favorite: isFavourite(call.viewer, FavouriteType.goods, id),
    details: detailsOf(ware),
    format_ids: ware.specGroups,
    format_info: ware.articles.map((article) => ({ ...article, inventory: piecesLeft(article.id) })),
    image_location: ware.image_location ?? -1,
  }
}

// Returns nothing for a ware that can't be found. The lowest price is added once more as a number,
// because the card has it as text.
listFavourites(FavouriteType.goods, (id, viewer) => {
  const ware = wareOnSale(id)
  const card = ware && goodsCard(ware, viewer)
  return card && { ...card, min_price: Number(card.prices) }
})

const shelfNames = ({ shelves }: Ware) => shelves.map((shelf) => categories[shelf].name)

export const endpoints: Endpoints = {
  'GET /mall/commodity/list': ({ text, page, viewer }): AnswerTo<typeof api.goodsList> => {
    // The names of a ware's shelves are searched too, so a category's name finds its wares even
    // when their own texts don't mention it.
    const found = wares.filter((ware) => hasWords(text('search', ''), [ware.name, ware.about, ...shelfNames(ware)]))
    return page(found, (ware) => goodsCard(ware, viewer))
  },

  'GET /mall/index/list': ({ number, page, viewer }): AnswerTo<typeof api.goodsOtherList> => {
    // The id only serves to find the category. Wares are then matched by its name, so two
    // categories mustn't share one. An unknown id is refused.
    const { name } = Object.values(categories).find(({ id }) => id === number('id')) ?? refuse('分类不存在')
    const shelf = wares.filter((ware) => shelfNames(ware).includes(name))
    return { name, ...page(shelf, (ware) => goodsCard(ware, viewer)) }
  },

  'GET /mall/commodity/details': (call): AnswerTo<typeof api.goodsInfo> => {
    // An unknown ware answers with an empty list, not with an error.
    const ware = wareOnSale(call.number('id'))
    return ware ? goodsRecord(call, ware) : []
  },

  'GET /mall/favorite/change': (call) => {
    // Looking the ware up first refuses an unknown id before any favourite is changed.
    toggleFavourite(call, FavouriteType.goods, findWare(call.number('commodity_id')).id)
  },

  'GET /mall/comment/evaluation_list': (call): AnswerTo<typeof api.goodsCommentList> =>
    talk.reviews(call, call.number('commodity_id')),
  'GET /mall/comment/list': (call): AnswerTo<typeof api.goodsReplyList> =>
    talk.replies(call, call.number('comment_id')),
  'POST /mall/comment/save': (call) => talk.reply(call, call.number('comment_id')),
  'GET /mall/start/change': (call) => talk.toggleLike(call, call.number('comment_id')),
  'GET /mall/comment/delete': (call) => talk.remove(call, call.number('id')),
}
