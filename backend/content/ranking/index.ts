/*
 * Answers the app's three questions about rankings: the tabs with their lists, one ranking by
 * page, and the first few for the home page. A ranking holds little more than its type and the ids
 * in their order. The facts of each item are looked up on every call, in the catalogue that
 * factsOf picks by the type, so a change in a catalogue shows at once.
 */
import type { RankedItem } from '../../../src/service/api/ranking.ts'
import type * as api from '../../../src/service/MainService.ts'
import { RankedType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { picture, thumbnail } from '../../base/picture.ts'
import { type Ranking, rankings } from '../../base/rankings.ts'
import { areaCard, findArea } from '../../product/destination/catalogue.ts'
import { findRide, totalSalesOf } from '../../product/ride/catalogue.ts'
import { rideCard } from '../../product/ride/products.ts'
import { findTour, tourCard } from '../../product/tour/catalogue.ts'

/** Hotels have their category already, but no ranking yet. */
const HOTELS = 5

/**
 * The tabs appear in this order. A category without rankings still gets its tab, with an empty
 * ranking_list.
 */
const categories = [
  { type: RankedType.tour, name: '套餐榜' },
  { type: RankedType.destination, name: '目的地榜' },
  { type: RankedType.transfer, name: '接送机榜' },
  { type: RankedType.ferry, name: '船票榜' },
  { type: HOTELS, name: '酒店榜' },
]

/** The ids of the rankings on the home page, in their order. */
const ON_HOME = [1, 6, 11, 3, 9]

/**
 * The card gets no viewer, so nothing in these facts depends on who asks.
 */
function tourFacts(id: number) {
  const tour = findTour(id)
  const { title, thumbnails, hot } = tourCard(tour, undefined)
  return {
    name: title,
    area_name: tour.place,
    thumbnails,
    thumbnails_v2: { w355_h176: { url: picture(tour.picture) }, w88_h75: { url: thumbnail(picture(tour.picture)) } },
    hot,
    total_sales: tour.sales,
  }
}

/**
 * Serves transfers and ferries alike. The card's own thumbnails are spread last, so a size that
 * both name comes from the card.
 */
function rideFacts(id: number) {
  const ride = findRide(id)
  const { name, score, comments, thumbnails } = rideCard(ride)
  return {
    name,
    area_name: ride.place,
    thumbnails: { w99_h129: { url: picture(ride.pictures[0]) }, ...thumbnails },
    score,
    comments,
    total_sales: totalSalesOf(ride),
  }
}

/**
 * The first crop keeps its full address and the later ones become thumbnails: of three, the second
 * and third are shrunk.
 */
function areaFacts(id: number) {
  const { name, name_en, introduce, thumbnails: crops, score, star_rating, comment_num } = areaCard(findArea(id))
  const thumbnails = crops.map(({ url }, place) => ({ url: place === 0 ? url : thumbnail(url) }))
  return { name, name_en, introduce, thumbnails, score, star_rating, comments: comment_num }
}

/**
 * Each type that occurs in rankings needs an entry here, since itemsOf calls what it finds without
 * a check.
 */
const factsOf = {
  [RankedType.tour]: tourFacts,
  [RankedType.transfer]: rideFacts,
  [RankedType.ferry]: rideFacts,
  [RankedType.destination]: areaFacts,
}

const itemsOf = ({ type }: Ranking, ranked: readonly { id: number }[]): Whole<RankedItem[]> =>
  ranked.map(({ id }) => ({ type, object_id: id, ...factsOf[type](id) }))

/**
 * The home page looks up its fixed ids through this too, so one id that is gone refuses that whole
 * answer.
 */
const findRanking = (id: number) => rankings.find((ranking) => ranking.id === id) ?? refuse('该榜单已下线')

export const endpoints: Endpoints = {
  'GET /ranking/ranking_list': ({ number }): AnswerTo<typeof api.rankTabList> =>
    categories.map((category) => ({
      ...category,
      ranking_list: rankings
        .filter(({ type }) => type === category.type)
        .slice(0, number('limit', rankings.length))
        .map(({ id, name, header }) => ({ id, name, image: picture(header) })),
    })),

  'GET /ranking/ranking': ({ number, page }): AnswerTo<typeof api.rankList> => {
    const ranking = findRanking(number('ranking_id'))
    // Paging comes before itemsOf, so only the items of the requested page are looked up.
    const { result, total } = page(ranking.ranked())
    return { result: itemsOf(ranking, result), total }
  },

  'GET /ranking/patch_ranking': ({ number }): AnswerTo<typeof api.homeRankList> =>
    ON_HOME.slice(0, number('rank_num'))
      .map(findRanking)
      .map((ranking) => ({
        id: ranking.id,
        type: ranking.type,
        name: ranking.name,
        ranking_info: itemsOf(ranking, ranking.ranked().slice(0, number('info_num'))),
      })),
}
