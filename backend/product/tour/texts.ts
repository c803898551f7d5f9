import type { LineText, TripDay, TripEvent } from '../../../src/service/api/tour.ts'
import { EventType } from '../../../src/service/model/kinds.ts'
import type { Whole } from '../../base/endpoint.ts'
import { photo, picture } from '../../base/picture.ts'
import type { PictureName } from '../../base/pictureNames.ts'
import { type Line, programmeOf, takesChildren } from './line.ts'
import type { Day, Stop } from './seed/programme/plan.ts'
import type { Tour } from './seed/tours.ts'

// What a line's page tells, written out from the tour's programme.

const LARGEST_GALLERY = 5

const paragraphs = (...texts: (string | undefined)[]) => texts.map((text) => (text ? `<p>${text}</p>` : '')).join('')

/** The pictures of what is seen and eaten on the way, behind the tour's own. */
export function galleryOf(tour: Tour): PictureName[] {
  const { days, lines } = programmeOf(tour)
  const stops = [...days.flatMap(({ stops }) => stops), ...lines.flatMap(({ special }) => special ?? [])]
  const pictures = stops.flatMap(({ picture }) => (picture && !picture.startsWith('car-') ? picture : []))
  return [...new Set([tour.picture, ...pictures])].slice(0, LARGEST_GALLERY)
}

function daysOfLine({ tour, special }: Line): Day[] {
  return programmeOf(tour).days.map((day, place) => {
    if (place > 0 || !special) return day
    // The special stop replaces the usual one at the same time, and a farewell that would come before it.
    const usual = day.stops.filter(
      (stop, at) =>
        stop.time !== special.time && !(at > 0 && stop.type === EventType.other && stop.time < special.time),
    )
    return { ...day, stops: [...usual, special].sort((one, other) => one.time.localeCompare(other.time)) }
  })
}

function eventOf({ type, time, text, remark, name = '', picture: shown }: Stop): Whole<TripEvent> {
  const event: Whole<TripEvent> = {
    event_type: type,
    time,
    text: paragraphs(text),
    event_remark: paragraphs(remark),
    eat_info: [],
    car_info: [],
    place_info: [],
    hotel_info: [],
  }
  if (!shown) return event
  const url = picture(shown)
  if (type === EventType.vehicle)
    return {
      ...event,
      car_info: [{ model: name, name: '或同级', license: '', thumbnails: [], covers: { icon: [url] } }],
    }
  const key = { [EventType.meal]: 'eat_info', [EventType.hotel]: 'hotel_info' }[Number(type)] ?? 'place_info'
  return { ...event, [key]: [{ name, thumbnails: [{ url }], covers: [url] }] }
}

export const tripsOf = (line: Line): Whole<TripDay>[] =>
  daysOfLine(line).map(({ title, stops }, place) => ({
    day: place + 1,
    title,
    is_expand: place === 0,
    list: stops.map(eventOf),
  }))

export function featuresOf({ tour, title, special }: Line): Whole<LineText>[] {
  const pictures = galleryOf(tour).slice(1, 4)
  return [
    { title: '为什么选它', content: paragraphs(programmeOf(tour).highlight), is_expand: true },
    ...(special ? [{ title: `本线路：${title}`, content: paragraphs(special.text), is_expand: true }] : []),
    {
      title: '沿途实拍',
      content: paragraphs(...pictures.map((name) => `<img src="${photo(name)}">`)),
      is_expand: false,
    },
  ]
}

const COSTS = { 交通: EventType.vehicle, 住宿: EventType.hotel, 餐饮: EventType.meal, 游览: EventType.sight }

export function costsOf(line: Line): Whole<LineText>[] {
  const stops = daysOfLine(line).flatMap(({ stops }) => stops)
  const included = Object.entries(COSTS).map(([label, type]) => {
    const names = new Set(stops.filter((stop) => stop.type === type).map(({ name }) => name))
    return names.size ? `<strong>${label}</strong>　${[...names].join('、')}` : undefined
  })
  return [
    {
      title: '包含项目',
      content: paragraphs(...included, '<strong>保险</strong>　旅游意外险，保额 30 万元', '以上为每位出行人的费用。'),
      is_expand: true,
    },
    {
      title: '费用不含',
      content: paragraphs(`往返${line.tour.place}的机票、火车票及签证费用。`, '行程之外的餐饮、自选项目和个人消费。'),
      is_expand: false,
    },
  ]
}

export function tipsOf({ tour }: Line): Whole<LineText>[] {
  const age = takesChildren(tour) ? '2 至 11 周岁按儿童价预订。' : '本产品仅限 12 周岁以上的旅客参加。'
  return [
    { title: '出行提示', content: paragraphs(programmeOf(tour).advice, age), is_expand: true },
    {
      title: '预订与确认',
      content: paragraphs(
        '付款后 2 小时内确认，确认后可在“行程”里查看凭证。',
        '请按证件填写出行人，出发前一天会有专人联系您。',
      ),
      is_expand: false,
    },
    {
      title: '退改规则',
      content: paragraphs(
        '出发前可在订单里申请退款，可退金额以申请时页面所示为准。',
        '因天气等原因无法成行的，可免费改期或全额退款。',
      ),
      is_expand: false,
    },
  ]
}
