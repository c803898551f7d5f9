/*
 * Finds tours, destinations and notes for the words that a user types, and serves the words to tap
 * on and the tags by type. One search runs over all three kinds, each with its own test of what
 * matches and its own order. Only the results within the limit are then made into cards. Tours are
 * ranked by where the words occur, the other kinds only pass or fail.
 */
import type { Tag } from '../../../src/service/api/tour.ts'
import type * as api from '../../../src/service/MainService.ts'
import type { AnswerTo, Endpoints, Whole } from '../../base/endpoint.ts'
import { hasWords } from '../../base/hasWords.ts'
import { newestFirst } from '../../base/time.ts'
import { services } from '../../product/custom-trip/seed/customTrips.ts'
import { areaCard, openAreas } from '../../product/destination/catalogue.ts'
import { namesOf } from '../../product/destination/seed/areas.ts'
import { tourCard } from '../../product/tour/catalogue.ts'
import { linesOf, programmeOf } from '../../product/tour/line.ts'
import { vehicleTags } from '../../product/tour/reservation/seed/reservation.ts'
import { type Tour, tours } from '../../product/tour/seed/tours.ts'
import { noteCard, tellsOf } from '../note/notes.ts'
import { isPublishedTo, notes } from '../note/store.ts'

/** Words to tap on, by the kind of search. The app highlights the first two of each. */
const words: Record<number, string[]> = {
  1: ['皮皮岛', '浮潜', '泳池酒店', '跳岛', '夜市', '大象保护营', '水灯节', '看日落'],
  4: ['观景台', '夜市', '潜点', '寺庙', '海滩', '换汇'],
  5: ['普吉机场', '芭东', '卡塔海滩', '码头接送', '七座商务车'],
  6: ['皮皮岛', '皇帝岛', '珊瑚岛', '斯米兰', '夜航'],
  7: ['无边泳池', '私人沙滩', '亲子乐园', '含早餐', '悬崖酒店'],
  8: ['芒果干', '防晒', '浮潜', '遮阳帽', '咖啡', '大象', '礼盒'],
}

/**
 * A type without an entry is answered with an empty list.
 */
const tagsByType: Record<number, Whole<Tag>[]> = { 4: vehicleTags, 16: services }

/** The texts that a search looks into, from the title alone to all. The sooner a tour matches, the higher it is ranked. */
function wordsOf(tour: Tour): (string | undefined)[][] {
  const { highlight, days } = programmeOf(tour)
  const named = [tour.title, ...namesOf(tour.place), ...tour.tags, ...tour.subjects]
  const lines = linesOf(tour).map(({ title }) => title)
  const stops = days.flatMap(({ stops }) => stops.flatMap(({ name, text }) => [name, text]))
  // Each list holds all texts of the one before, so the first that matches tells how prominent the
  // words are. A word in the title gives 0, one that only a tag has gives 1, and one that only a
  // stop mentions gives 2.
  return [[tour.title], [...named, ...lines], [...named, ...lines, highlight, ...stops]]
}

export const endpoints: Endpoints = {
  'GET /tags/list': ({ number }): AnswerTo<typeof api.tagList> => tagsByType[number('type')] ?? [],

  'GET /search/search': ({ text, number, viewer }): AnswerTo<typeof api.search> => {
    const word = text('entry').trim()
    // An empty entry finds nothing at all, whatever the filters below make of it. The limit holds
    // for each kind by itself, so 50 can bring 150 results.
    const first = <Item>(found: Item[]) => (word ? found.slice(0, number('limit', 50)) : [])
    // A tour without a match has rank -1 and drops out. Among equals the one with more sales comes
    // first.
    const foundTours = tours
      .map((tour) => ({ tour, rank: wordsOf(tour).findIndex((texts) => hasWords(word, texts)) }))
      .filter(({ rank }) => rank >= 0)
      .toSorted((one, other) => one.rank - other.rank || other.tour.sales - one.tour.sales)
      .map(({ tour }) => tour)
    const foundAreas = openAreas().filter(({ name, english, country, tag }) =>
      hasWords(word, [name, english, country, tag]),
    )
    // The viewer counts here, so two people may get different notes for the same word.
    const foundNotes = notes.list().filter((note) => isPublishedTo(note, viewer) && tellsOf(note, word))
    return {
      package: first(foundTours).map((tour) => ({
        ...tourCard(tour, viewer),
        play_count: tour.sales,
        re_area_name: tour.place,
      })),
      area: first(foundAreas).map(areaCard),
      strategy: first(newestFirst(foundNotes)).map((note) => noteCard(note, viewer)),
    }
  },

  'GET /search/entrys': ({ number, page }): AnswerTo<typeof api.searchWords> =>
    page((words[number('type')] ?? []).map((entry, index) => ({ entry, recommend: index < 2 ? 1 : 0 }))),
}
