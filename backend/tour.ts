/*
 * Serves tours by subject and builds the cards that show them, with prices, tags, rankings and the
 * visitor's favourites. Subjects select from the seeded tours; the rankings sort such selections
 * by sales, and each card looks up its tour's places in them. An unknown tour or subject ends in
 * `refuse`.
 */
import type { PackageCard, RankingPlace } from '../src/service/api/tour.ts'
import { FavouriteType, InterestType } from '../src/service/kinds.ts'
import type * as api from '../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from './base/endpoint.ts'
import { icon } from './base/icon.ts'
import type { Account } from './base/people.ts'
import { picture } from './base/picture.ts'
import { isFavourite, toggleFavourite } from './favourite.ts'
import { mixMoods } from './seed/mixMoods.ts'
import { type SubjectTitle, subjects, type Tour, tours } from './seed/tours.ts'
import { tagsOf } from './tour/interests.ts'
import { lowestPriceOf, markupOf } from './tour/line.ts'

const toursOf = (subject: SubjectTitle) => tours.filter((tour) => tour.subjects.includes(subject))

/**
 * `filter` has already made a new array, so sorting in place leaves the order of `tours` alone.
 */
const bySales = (subject: SubjectTitle) => toursOf(subject).sort((one, other) => other.sales - one.sales)

/**
 * Built once when the module loads, so later changes to sales wouldn't move a tour.
 */
const rankings = [
  { id: 1, name: '一日游热卖榜', tours: bySales('跳岛季') },
  { id: 2, name: '海岛人气榜', tours: bySales('海岛游') },
  { id: 3, name: '亲子口碑榜', tours: bySales('亲子') },
  { id: 4, name: '海景酒店榜', tours: bySales('海景酒店') },
  { id: 5, name: '在地美食榜', tours: bySales('美食') },
]

/** The tour's places among the first three of a ranking, the best one first. */
function rankingPlaces(tour: Tour): RankingPlace[] {
  // `indexOf` gives -1 for a tour outside the ranking, which becomes place 0 and is dropped, as is
  // place 4. A tour that is second in ranking 1 and first in ranking 3 lists ranking 3 first. The
  // search compares objects, so a copy of a tour would be found nowhere.
  return rankings
    .map(({ id, name, tours }) => ({
      ranking_id: id,
      ranking_name: name,
      sort: tours.indexOf(tour) + 1,
      icon: icon('trophy'),
    }))
    .filter(({ sort }) => sort >= 1 && sort <= 3)
    .sort((one, other) => one.sort - other.sort)
}

/**
 * `visitor` may be undefined, as cards are also made for people who aren't logged in. `hot` is
 * derived from sales: 200 sold gives 600.
 */
export function tourCard(tour: Tour, visitor: Account | undefined): PackageCard {
  return {
    id: tour.id,
    title: tour.title,
    cover: picture(tour.picture),
    covers: [picture(tour.picture)],
    thumbnails: [450, 600, tour.cardHeight].map((height) => ({ url: picture(tour.picture, height) })),
    low_price: lowestPriceOf(tour),
    price_info: { price: lowestPriceOf(tour) },
    markup: markupOf(tour),
    tags: tagsOf(tour),
    rankings: rankingPlaces(tour),
    sales: tour.sales,
    hot: tour.sales * 3,
    is_favorite: isFavourite(visitor, FavouriteType.tour, tour.id),
  }
}

/**
 * Returns a tour or refuses, so callers need no check for undefined.
 */
export const findTour = (id: number): Tour => tours.find((tour) => tour.id === id) ?? refuse('该行程已下架')

export const endpoints: Endpoints = {
  'GET /subject/hot': (): AnswerTo<typeof api.getHotSubject> =>
    subjects.map(({ id, title }) =>
      title === '跳岛季'
        ? {
            id,
            title,
            use_img: 1,
            checked: picture('tab-island-season-chosen'),
            no_checked: picture('tab-island-season'),
          }
        : { id, title, use_img: 0 },
    ),

  'GET /subject/packages': ({ visitor, number, page }): AnswerTo<typeof api.subjectPackages> => {
    const id = number('subject_id')
    const subject = subjects.find((one) => one.id === id) ?? refuse('没有这个主题')
    // The mix is made over the whole subject before the page is cut, and cards are built just for
    // the tours on that page.
    return page(mixMoods(toursOf(subject.title))).result.map((tour) => tourCard(tour, visitor))
  },

  'GET /package/weight': (): AnswerTo<typeof api.packageWeight> => [
    { type: InterestType.destination, weight: 0.5 },
    { type: InterestType.subject, weight: 0.3 },
    { type: InterestType.tag, weight: 0.2 },
  ],

  'GET /mine/package/favorite': ({ account, number }) => {
    // `findTour` comes first, so an unknown id is refused before any favourite is toggled.
    toggleFavourite(account, FavouriteType.tour, findTour(number('id')).id)
  },
}
