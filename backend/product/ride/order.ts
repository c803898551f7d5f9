import { priceOn } from '../../../src/booking/datePrice.ts'
import type * as api from '../../../src/service/MainService.ts'
import { ProductType, TransferWay } from '../../../src/service/model/kinds.ts'
import { formatFixed, multiplyAmount } from '../../../src/util/money.ts'
import { type AnswerTo, type Call, type Endpoints, readText, refuse } from '../../base/endpoint.ts'
import { picture, thumbnail } from '../../base/picture.ts'
import { refuseChanged } from '../../base/shown.ts'
import type { OwnPart, Seller } from '../../order/life.ts'
import { says } from '../../order/orderedFacts.ts'
import { sell } from '../../order/sell.ts'
import type { Order } from '../../order/store.ts'
import { orderedTravellers } from '../../personal/traveller/index.ts'
import { type Day, daysOf, findLine, findRide, type Line, lineOf } from './catalogue.ts'
import type { Journey, OrderedRide } from './orderedRide.ts'
import { seededFerryOrders, seededTransferOrders } from './seed/orders.ts'

const { ferry, transfer } = ProductType

function describe({ title, details }: Order<OrderedRide>): OwnPart {
  const { picture, date, members, username, phone, line_title, journey } = details
  const price = formatFixed(details.price)
  return {
    title,
    thumbnails: { w82_h82: { url: thumbnail(picture) } },
    disAmount: price,
    product_info: { date, username, phone, members: [...members], base: { price } },
    lines: [
      ...says(journey ? '车型' : '套餐', line_title),
      ...says('出行人', members.map(({ name }) => name).join('、')),
      ...says('航班', journey?.flight),
      ...says('上车地点', journey?.from),
      ...says('下车地点', journey?.to),
    ],
  }
}

const rideSeller: Seller<OrderedRide> = { describe, voucher: 'voucher-ride' }

export const rideOrders = { [transfer]: sell(transfer, rideSeller), [ferry]: sell(ferry, rideSeller) }
rideOrders[transfer].seed(seededTransferOrders)
rideOrders[ferry].seed(seededFerryOrders)

/** Reads `start_address` and `end_address`. Where the line fixes one of them, what was sent for it doesn't count. */
export function journeyOf({ fixedEnd }: Line, sent: Call['parameters']): Journey | undefined {
  if (!fixedEnd) return undefined
  const read = (end: string, key: string, missing: string) => readText(Object(sent[end])[key] || refuse(missing))
  const { type, address } = fixedEnd
  const isPickUp = type === TransferWay.pickUp
  return {
    from: isPickUp ? address : read('start_address', 'address', '请输入起始地址'),
    flight: read('start_address', 'info', '请输入航班信息'),
    to: isPickUp ? read('end_address', 'address', '请输入到达地址') : address,
  }
}

/** What every order of a ride has, whichever way it is sold: all of a draft but its `total`. */
export function rideDraft(call: Call, line: Line, day: Day | undefined, number: number) {
  const { text, parameters } = call
  const members = orderedTravellers(call, 'members').map(({ name }) => ({ name }))
  if (members.length !== number) refuse('出行人与数量不符')
  if (!day) refuseChanged('该日期不可预订')
  const [username, phone, remark] = [text('username'), call.phone(), text('remark', '')]

  const { id, name, pictures } = line.ride
  const details: OrderedRide = {
    picture: picture(pictures[0]),
    line_title: line.title,
    date: day.date,
    price: priceOn(day) ?? refuseChanged('暂无报价，无法预定'),
    members,
    username,
    phone,
    journey: journeyOf(line, parameters),
  }
  return { product_id: id, title: name, remark, details }
}

function order(call: Call, line: Line, isChosen: (day: Day) => boolean) {
  const number = call.number('number')
  const draft = rideDraft(call, line, daysOf(line).find(isChosen), number)
  return rideOrders[line.ride.type].place(call, {
    ...draft,
    total: multiplyAmount(draft.details.price, number),
  })
}

export const endpoints: Endpoints = {
  'POST /boat/pay': (call): AnswerTo<typeof api.shipOrderPay> =>
    order(call, findLine(call.number('line_id'), ferry), ({ date }) => date === call.text('date')),

  'POST /transfer/package/pay_start': (call): AnswerTo<typeof api.transferOrderPay> => {
    const line = lineOf(findRide(call.number('package_id'), transfer), call.number('line_id'))
    return order(call, line, ({ id }) => id === call.number('price_id'))
  },
}
