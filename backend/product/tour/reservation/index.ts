import type * as api from '../../../../src/service/MainService.ts'
import { addAmounts } from '../../../../src/util/money.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../../base/endpoint.ts'
import { dayOf, linesOf } from '../line.ts'
import { datesOf, tourDraft } from '../order.ts'
import { tours } from '../seed/tours.ts'
import { readExtras, sumOf, vehiclesOf } from './extras.ts'
import { describeCar, planFor } from './plan.ts'

const tourOf = ({ number }: Call) => tours.find(({ id }) => id === number('pid')) ?? refuse('该产品已下架')

/** The reservation by steps sells the first line of a tour. */
function tripOf(call: Call) {
  const tour = tourOf(call)
  const line = linesOf(tour)[0] ?? refuse('该线路已下架')
  const { total, details } = tourDraft(call, line, dayOf(line, call.text('date')))
  return { tour, base: total, people: details.members.length, dates: datesOf(details) }
}

export const endpoints: Endpoints = {
  'GET /order/hotel_car': (call): AnswerTo<typeof api.hotelAndCar> => {
    const { tour, dates, people, base } = tripOf(call)
    return planFor(tour, dates, people, base)
  },

  'GET /order/select_car': (call): AnswerTo<typeof api.carList> =>
    call.account && vehiclesOf(tourOf(call)).map(describeCar),

  'GET /order/price/info': (call): AnswerTo<typeof api.orderPriceInfo> => {
    const { tour, dates, base } = tripOf(call)
    const { rooms, cars } = readExtras(call, tour, dates)
    const [hotel, car] = [sumOf(rooms), sumOf(cars)]
    return { price: { base, hotel, car, total: addAmounts(base, hotel, car) } }
  },
}
