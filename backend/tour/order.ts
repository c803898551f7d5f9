/*
 * Takes orders for tours and tells the order system how to describe them. Placing one resolves the
 * travellers, the line and the day, then prices each traveller, and any refusal on the way comes
 * before `place` is called. The details keep the title, picture and date as ordered, so `describe`
 * needs no look at the tour itself.
 */
import { priceOn } from '../../src/booking/datePrice.ts'
import { ProductType } from '../../src/service/kinds.ts'
import type * as api from '../../src/service/MainService.ts'
import { addAmounts } from '../../src/util/money.ts'
import { addDays, DateUtl, parseTime } from '../../src/util/time.ts'
import { type AnswerTo, type Endpoints, refuse } from '../base/endpoint.ts'
import { picture } from '../base/picture.ts'
import { sell } from '../order/sell.ts'
import { seededTourOrders } from '../seed/order/tours.ts'
import { orderedTravellers } from '../traveller.ts'
import { dayOf, findLine, lengthOf, takesChildren } from './line.ts'
import type { TourOrder } from './tourOrder.ts'

/**
 * Travellers of any other type are priced as children.
 */
const ADULT = 2
const LONGEST_REMARK = 50

function datesOf({ date, days }: TourOrder): string[] {
  const first = parseTime(date)
  // Counts the first day, so three days from 30 April give 30 April, 1 May and 2 May. A date that
  // can't be parsed gives an empty list.
  return first ? Array.from({ length: days }, (_, step) => DateUtl.formatYYMMDD(addDays(first, step))) : []
}

export const tourOrders = sell<TourOrder>(ProductType.tour, {
  describe: ({ title, details }) => ({
    title,
    thumbnails_v2: { w88_h75: { url: details.picture } },
    dates: datesOf(details),
    product_info: { date: details.date },
  }),
})

// Registers the function itself; it isn't called on this line.
tourOrders.seed(seededTourOrders)

export const endpoints: Endpoints = {
  'POST /recharge/payStart': (call): AnswerTo<typeof api.pay> => {
    const travellers = orderedTravellers(call.account, call.list('members'))
    const line = findLine(call.number('meal_id'))
    const { tour } = line
    const day = dayOf(line, call.text('date')) ?? refuse('该日期不可预订')
    const members = travellers.map(({ id, name, type }) => {
      const isChild = type !== ADULT
      if (isChild && !takesChildren(tour)) refuse('该行程不接待儿童')
      // `??` refuses a missing price but would let a price of 0 through.
      return { id, name, price: priceOn(day, isChild) ?? refuse('暂无报价，无法预定') }
    })
    const remark = call.text('remark', '')
    // Spreading counts code points, so a simple emoji counts as one, where `length` would count
    // two. Exactly 50 is still accepted.
    if ([...remark].length > LONGEST_REMARK) refuse(`备注不能超过${LONGEST_REMARK}个字`)

    // The total is added up from the prices found above, not taken from the request.
    return tourOrders.place(call, {
      product_id: tour.id,
      title: tour.title,
      total: addAmounts(...members.map(({ price }) => price)),
      remark,
      details: {
        line_id: line.id,
        line_title: line.title,
        picture: picture(tour.picture),
        date: day.date,
        days: lengthOf(tour),
        members,
      },
    })
  },
}
