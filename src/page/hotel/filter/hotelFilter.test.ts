import { expect, test } from 'vitest'
import {
  ANY_HOTEL,
  filterQuery,
  type HotelFilter,
  pricePresets,
  priceText,
  starLevels,
  starText,
  togglePreset,
  toggleStars,
} from './hotelFilter'

function tap(filter: HotelFilter, label: string): HotelFilter {
  const preset = pricePresets.find((one) => one.label === label)
  if (preset) return togglePreset(filter, preset)
  return toggleStars(filter, starLevels.find((one) => one.label === label)?.stars ?? Number.NaN)
}

test.each([
  [[], '不限', '', { starStr: '', from: 0, to: 999999 }],
  [['三星', '200-300', '五星'], '￥200-300', '五星、三星', { starStr: '5、3', from: 200, to: 300 }],
  [['1200以上'], '￥1200-不限', '', { starStr: '', from: 1200, to: 999999 }],
  [['四星', '100以下', '100以下'], '不限', '四星', { starStr: '4', from: 0, to: 999999 }],
  [['五星', '四星', '其他', '其他'], '不限', '其他', { starStr: '', from: 0, to: 999999 }],
  [['其他', '四星', '二星', '二星'], '不限', '四星', { starStr: '4', from: 0, to: 999999 }],
])('taps on %j read %s and %s', (taps, price, stars, query) => {
  const filter = taps.reduce(tap, ANY_HOTEL)
  expect([priceText(filter), starText(filter), filterQuery(filter)]).toEqual([price, stars, query])
})
