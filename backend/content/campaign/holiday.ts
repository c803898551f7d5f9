import type { HolidayProduct, HolidaySection } from '../../../src/service/api/campaign.ts'
import type { Recommendation } from '../../../src/service/api/home.ts'
import type * as api from '../../../src/service/MainService.ts'
import { LinkType, RecommendedType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, Confirmation, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import type { Account } from '../../base/people.ts'
import { mustBeRunning, PERIOD_COLUMNS, periodActions, periodCells } from '../../base/period.ts'
import { picture } from '../../base/picture.ts'
import { dailyCollection } from '../../base/store.ts'
import { countOf, findOffer, giveCoupon, offeredCoupon } from '../../personal/coupon/index.ts'
import { findTour, tourCard } from '../../product/tour/catalogue.ts'
import { noteCard } from '../note/notes.ts'
import { featured } from '../note/seed/stories.ts'
import { findNote } from '../note/store.ts'
import { type Product, productsOf } from './products.ts'
import { holidayCoupons, holidayRules, holidaySections, holidayTours, seededHolidays } from './seed/holidays.ts'

const holidays = dailyCollection('holidaySpecials', seededHolidays)

/** Only the holiday's page gives these coupons, so whoever has one has received them. */
const hasReceived = (viewer: Account | undefined) => holidayCoupons.some((id) => countOf(viewer, id) > 0)

const describeProduct = ({ type, id, name, cover, price, markup, sales }: Product): Whole<HolidayProduct> => ({
  ass_type: type,
  ass_id: String(id),
  name,
  icon: cover,
  object_info: { hot: sales, markup, low_price: price, min_price: price },
})

const sections = (): Whole<HolidaySection>[] =>
  holidaySections.map(({ slides, groups }, place) => ({
    id: place + 1,
    carousel: slides.map(([name, jump]) => ({ icon: picture(name), jump_type: LinkType.page, jump })),
    pagings: groups.map(([name, type, ids]) => {
      const onSale = productsOf(type)
      return { name, packages: ids.flatMap((id) => onSale.find((one) => one.id === id) ?? []).map(describeProduct) }
    }),
  }))

function waterfall(viewer: Account | undefined): Whole<Recommendation>[] {
  const tours = holidayTours.map(findTour)
  const notes = featured
    .filter((story) => !tours.some((tour) => tour.picture === story.picture))
    .flatMap(({ id }) => findNote(id, undefined) ?? [])
  return tours.flatMap((tour, place): Whole<Recommendation>[] => {
    const card: Whole<Recommendation> = { type: RecommendedType.tour, object_info: tourCard(tour, viewer) }
    const note = place % 2 ? undefined : notes[place / 2]
    return note ? [card, { type: RecommendedType.note, object_info: noteCard(note, viewer) }] : [card]
  })
}

export const endpoints: Endpoints = {
  'GET /special/correct/detail': ({ viewer, number }): AnswerTo<typeof api.getHolidayActivityDetail> => {
    const holiday = holidays.find(number('id'))
    if (!holiday) return []
    return {
      ...holiday,
      receive: hasReceived(viewer),
      coupons: holidayCoupons.map((id) => offeredCoupon(findOffer(id), viewer)),
      rules: holidayRules,
      combo: sections(),
      background: {
        move_back: picture('holiday-header'),
        coupon_back: picture('holiday-coupon-back'),
        rule_back: picture('holiday-rule-back'),
      },
      titles: { couponTitle: '假期出游礼包', advertTitle: '出发前都备齐', waterFallsTitle: '大家都在看的海' },
      background_colour: '#0b7f96',
      font_colour: '#0a5f78',
      tab_bg_color: '#1fa5b5',
    }
  },

  'GET /special/correct/waterfalls': ({ viewer, number, page }): AnswerTo<typeof api.holidayActivityRecommend> =>
    page(holidays.find(number('id')) ? waterfall(viewer) : []),

  'GET /special/correct/receive': ({ account, number }) => {
    mustBeRunning(holidays.find(number('id')) ?? refuse('活动不存在'))
    if (hasReceived(account)) refuse('已经领取过了')
    for (const id of holidayCoupons) giveCoupon(account, id)
    return new Confirmation('领取成功')
  },
}

export const staffTable: StaffTable = {
  title: '假期专题',
  columns: ['名称', '链接', ...PERIOD_COLUMNS],
  rows: () =>
    holidays.list().map((holiday) => ({
      id: holiday.id,
      cells: [holiday.name, `/home/activity2?${holiday.id}`, ...periodCells(holiday)],
      actions: periodActions(holiday, (period) => holidays.change(holiday, period)),
    })),
}
