import { expect, test } from 'vitest'
import { baggageText, refundAndChangeText, ticketText } from './fareRules'
import { directionsOf, isReturnTrip } from './trip'

const search = { fromCityName: '成都', toCityName: '上海', fromDate: '20240501', retDate: '20240503' }
const routing = { fromSegments: [{ duration: 155 }], retSegments: [{ duration: 60 }] }

test('the ticket of a return trip', () => {
  const offer = {
    ...routing,
    adultPrice: 800,
    adultTax: 50,
    adultTaxType: 1,
    childTaxType: 2,
    policyCategory: 7,
    applyType: 1,
  }
  expect(ticketText(offer, search).split('\n\n')).toEqual([
    '去程:(2024-05-01)成都--->上海',
    '返程:(2024-05-03)上海--->成都',
    '成人单价:800元(包含税)，税费:50元',
    '儿童单价:0元(不含税)，税费:0元',
    '类型:特殊产品(申请价)',
    '出票航司:()',
  ])
})

test('baggage is counted in pieces', () => {
  const baggage = [{ segmentNo: 1, adultQuantity: '2P', adultWeight: '23KG' }]
  expect(baggageText({ baggage })).toBe('1航段:\n\n成人免费行李：2件 23KG\n\n儿童免费行李： ')
})

test('rules that are unknown say so', () => {
  const refunds = [
    { refundType: 1, refundStatus: 'H', refundFee: '100' },
    { refundType: 4, refundStatus: 'X', remark: '备注' },
  ]
  expect(refundAndChangeText({ refunds, changes: [{ changeType: 0, changeStatus: 'T' }] })).toBe(
    '退票:\n\n客票部分使用----有条件退，费用100元\n备注\n未知状态----未知\n\n\n改签:\n\n起飞前改期----不可改期',
  )
})

test('each way has its day and its time', () => {
  expect(directionsOf({ routing, search })).toMatchObject([
    { tag: '去程', heading: '05-01 周三 总2h35m' },
    { tag: '返程', heading: '05-03 周五 总1h0m' },
  ])
  expect(directionsOf({})).toMatchObject([{ tag: '单程', heading: '01-01 周日 总0h0m' }])
})

test.each([
  [{ tripType: '2' }, true],
  [{ tripType: 2 }, true],
  [{ retDate: '20240503' }, true],
  [{ tripType: '1', retDate: '20240503' }, false],
  [{}, false],
])('%j is a return trip: %s', (trip, isReturn) => expect(isReturnTrip(trip)).toBe(isReturn))
