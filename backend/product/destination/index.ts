import type { DestinationInfo } from '../../../src/service/api/destination.ts'
import type * as api from '../../../src/service/MainService.ts'
import { RankedType } from '../../../src/service/model/kinds.ts'
import type { AnswerTo, Endpoints, Whole } from '../../base/endpoint.ts'
import { picture, video } from '../../base/picture.ts'
import { rankingPlaces } from '../../base/rankings.ts'
import { addReview } from '../../personal/review/index.ts'
import { reviewTalk } from '../../personal/review/talk.ts'
import { areaCard, findArea, openArea, openAreas, staffTable } from './catalogue.ts'
import type { Area } from './seed/areas.ts'
import { countries } from './seed/countries.ts'
import './rankings.ts'

const talk = reviewTalk('destination')

function timeZoneOf(hoursAhead: number): string {
  if (!hoursAhead) return '与北京时间相同'
  return `比北京${hoursAhead > 0 ? '早' : '晚'} ${Math.abs(hoursAhead)} 小时`
}

function areaInfo(area: Area): Whole<DestinationInfo> {
  const { english, hoursAhead, currency, season, emergency } = { ...countries[area.country], ...area.facts }
  const isCountry = area.name === area.country
  return {
    ...areaCard(area),
    name_th: area.local ?? '',
    video: area.video ? video(area.video) : '',
    title_img: picture(area.pictures[0]),
    address_cn: isCountry ? area.name : area.country + area.name,
    address_en: isCountry ? english : `${area.english}, ${english}`,
    address_th: area.local ?? '',
    restock: { time_zone: timeZoneOf(hoursAhead), currency, best_travel_time: season, emergency_call: emergency },
    rankings: rankingPlaces(RankedType.destination, area.id),
  }
}

export const endpoints: Endpoints = {
  'GET /area/info': ({ number }): AnswerTo<typeof api.getDestInfo> => {
    const area = openArea(number('id'))
    return area ? areaInfo(area) : []
  },

  'GET /area/list': ({ number }): AnswerTo<typeof api.getHotDest> =>
    openAreas()
      .filter(({ isHot }) => isHot || !number('hot', 0))
      .map(areaCard),

  'GET /area/more_list': ({ number }): AnswerTo<typeof api.areaCountryChild> => {
    const open = openAreas()
    return Object.entries(countries)
      .filter(([, { isHot }]) => isHot || !number('hot', 0))
      .map(([name, country]) => ({
        name,
        covers: [picture(country.picture)],
        video: country.video ? video(country.video) : null,
        children: open.filter((area) => area.country === name).map(areaCard),
      }))
      .filter(({ children }) => children.length > 0)
  },

  'GET /area/comments': (call): AnswerTo<typeof api.destCommentList> => talk.reviews(call, call.number('id')),
  'POST /area/comment': (call) => {
    addReview(call, { kind: 'destination', product_id: findArea(call.number('area_id')).id, go_date: '' })
  },
  'GET /area/replys': (call): AnswerTo<typeof api.destReplyList> => talk.replies(call, call.number('id')),
  'POST /area/comment/reply': (call) => talk.reply(call, call.number('comment_id')),
  'GET /area/comment/star': (call) => talk.toggleLike(call, call.number('comment_id')),
  'POST /area/comment/delete': (call) => talk.remove(call, call.number('id')),
}

export const staffTables = [staffTable]
