import type { RideCard, RideInfo } from '../../../src/service/api/ride.ts'
import type * as api from '../../../src/service/MainService.ts'
import { FavouriteType, NoticeSubject, ProductType, RankedType } from '../../../src/service/model/kinds.ts'
import type { AnswerTo, Call, Endpoints, Whole } from '../../base/endpoint.ts'
import { hasWords } from '../../base/hasWords.ts'
import { photo, picture, thumbnail, video } from '../../base/picture.ts'
import { addPreview } from '../../base/previews.ts'
import { rankingPlaces } from '../../base/rankings.ts'
import { sellsUnder } from '../../personal/coupon/index.ts'
import { isFavourite, toggleFavourite } from '../../personal/favourite/index.ts'
import { averageScore, reviewsOf, seedReviews } from '../../personal/review/index.ts'
import { reviewTalk } from '../../personal/review/talk.ts'
import {
  daysOf,
  findRide,
  fixedEndOf,
  lineOf,
  linesOf,
  lowestPriceOf,
  markupOf,
  optionsOf,
  rideOnSale,
  rides,
  ridesOnSale,
  totalSalesOf,
} from './catalogue.ts'
import { ferries, ferryTabs } from './seed/ferries.ts'
import type { Ride, RideType } from './seed/plan.ts'
import { reviewsOn } from './seed/reviews.ts'
import { transfers, transferTabs } from './seed/transfers.ts'
import { textsOf } from './texts.ts'

const { ferry, transfer } = ProductType

const ALL = '全部'
const tabs = { [ferry]: [ALL, ...ferryTabs], [transfer]: [ALL, ...transferTabs] }
const TABS_OF_FERRIES = 2
/** How many days the product's page lists. */
const LISTED_DAYS = 14

seedReviews('ferry', () => reviewsOn(ferries))
seedReviews('transfer', () => reviewsOn(transfers))

for (const subject of [NoticeSubject.transfer, NoticeSubject.ferry]) {
  addPreview(subject, (id) => {
    const ride = rideOnSale(id)
    return ride && { title: ride.name, cover: picture(ride.pictures[0]) }
  })
}

// The app asks for a ferry's coupons with the type of the transfers.
sellsUnder(transfer, (id) => rides.find((ride) => ride.id === id)?.type)

const ferryTalk = reviewTalk('ferry')
const transferTalk = reviewTalk('transfer')

export function rideCard(ride: Ride): Whole<RideCard> {
  const given = reviewsOf({ kind: ride.type === ferry ? 'ferry' : 'transfer', product_id: ride.id })
  return {
    id: ride.id,
    name: ride.name,
    thumbnails: { w82_h82: { url: thumbnail(picture(ride.pictures[0])) } },
    score: averageScore(given),
    comments: given.length,
    tran_tags: ride.services.map(([name, detail]) => ({ name, detail })),
    month_sales: Math.round(totalSalesOf(ride) / 12),
    min_price: lowestPriceOf(ride),
    markup: markupOf(ride),
  }
}

function rideInfo(call: Call, ride: Ride): Whole<RideInfo> {
  const isFerry = ride.type === ferry
  const isKept = isFavourite(call.viewer, isFerry ? FavouriteType.ferry : FavouriteType.transfer, ride.id)
  const lines = linesOf(ride)
  const days = ride.price && lines[0] ? daysOf(lines[0], LISTED_DAYS) : []
  return {
    ...rideCard(ride),
    ...textsOf(ride),
    covers: ride.pictures.map(photo),
    video: ride.video ? video(ride.video) : '',
    dis_min_price: 0,
    rankings: rankingPlaces(isFerry ? RankedType.ferry : RankedType.transfer, ride.id),
    type: optionsOf(ride).map((options) => options.map(({ id, name }) => ({ id, name }))),
    lines: Object.fromEntries(lines.map((line) => [line.key, { id: line.id, ...fixedEndOf(line) }])),
    prices: days,
    area_name: ride.place,
    is_favorite: isKept,
    favorite: isKept,
    comments_list: (isFerry ? ferryTalk : transferTalk).newest(call, ride.id),
  }
}

const wordsOf = ({ name, place, tab, groups, services, highlight }: Ride) => [
  name,
  place,
  tab,
  highlight,
  ...[...groups, services].flat().map(([label]) => label),
]

/** Tabs count from 1; an unknown one shows everything. */
function listOf({ page }: Call, type: RideType, pagingId: number, word: string) {
  const tab = tabs[type][pagingId - 1] ?? ALL
  const rides = ridesOnSale(type)
    .filter((ride) => tab === ALL || ride.tab === tab)
    .filter((ride) => hasWords(word, wordsOf(ride)))
  return page(rides, rideCard)
}

/** A favourite that has gone off sale can still be given up. */
function toggleRide(call: Call, type: RideType, id: number): void {
  const family = type === ferry ? FavouriteType.ferry : FavouriteType.transfer
  toggleFavourite(call, family, isFavourite(call.account, family, id) ? id : findRide(id, type).id)
}

export const endpoints: Endpoints = {
  'GET /transfer/pagings': ({ number }): AnswerTo<typeof api.transferTabs> =>
    tabs[number('type') === TABS_OF_FERRIES ? ferry : transfer].map((name, place) => ({ pagingId: place + 1, name })),

  'GET /boat/list': (call): AnswerTo<typeof api.shipPackage> =>
    listOf(call, ferry, call.number('paging_id', 0), call.text('name', '')),

  'GET /boat/info': (call): AnswerTo<typeof api.shipInfo> => {
    const ride = rideOnSale(call.number('pid'), ferry)
    return ride ? rideInfo(call, ride) : []
  },

  'GET /boat/date_price': ({ number }): AnswerTo<typeof api.shipDatePrice> =>
    daysOf(lineOf(findRide(number('pid'), ferry), number('line_id'))),

  'GET /boat/favorite': (call) => toggleRide(call, ferry, call.number('id')),

  'GET /boat/comments': (call): AnswerTo<typeof api.shipCommentList> => ferryTalk.reviews(call, call.number('id')),
  'GET /boat/comment/replys': (call): AnswerTo<typeof api.shipReplyList> => ferryTalk.replies(call, call.number('id')),
  'POST /boat/comment/reply': (call) => ferryTalk.reply(call, call.number('id')),
  'GET /boat/comment/star': (call) => ferryTalk.toggleLike(call, call.number('id')),
  'POST /boat/comment/delete': (call) => ferryTalk.remove(call, call.number('id')),

  'GET /transfer/packages': (call): AnswerTo<typeof api.transferPackage> =>
    listOf(call, transfer, call.number('pagingId', 0), call.text('search', '')),

  'GET /transfer/package/details': (call): AnswerTo<typeof api.transferInfo> => {
    const ride = rideOnSale(call.number('packageId'), transfer)
    return ride ? rideInfo(call, ride) : []
  },

  'GET /transfer/package/info': ({ number }): AnswerTo<typeof api.transferOrderInfo> => {
    const line = lineOf(findRide(number('package_id'), transfer), number('line_id'))
    return { ...rideCard(line.ride), ...fixedEndOf(line) }
  },

  'GET /transfer/prices': ({ number }): AnswerTo<typeof api.transferDatePrice> =>
    daysOf(lineOf(findRide(number('package_id'), transfer), number('line_id'))),

  'GET /transfer/favorite/change': (call) => toggleRide(call, transfer, call.number('transfer_id')),

  'GET /transfer/comment/evaluation_list': (call): AnswerTo<typeof api.transferCommentList> =>
    transferTalk.reviews(call, call.number('transfer_id')),
  'GET /transfer/comment/list': (call): AnswerTo<typeof api.transferReplyList> =>
    transferTalk.replies(call, call.number('comment_id')),
  'POST /transfer/comment/save': (call) => transferTalk.reply(call, call.number('comment_id')),
  'GET /transfer/start/change': (call) => transferTalk.toggleLike(call, call.number('comment_id')),
  'GET /transfer/comment/delete': (call) => transferTalk.remove(call, call.number('id')),
}
