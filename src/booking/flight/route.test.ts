import { expect, test } from 'vitest'
import { directionLines, summariseDirection } from './route'

const leg = (flightNumber: string, depTime: string, arrTime: string) => ({
  flightNumber,
  depTime: `2023${depTime}`,
  arrTime: `2023${arrTime}`,
  aviationName: '海岛航空',
  fromAirport: '上海浦东国际机场',
  reachAirport: `after ${flightNumber}`,
})

const first = leg('A1', '05072100', '05072330')

test('a direction in two lines runs from the first take-off to the last landing', () => {
  expect(directionLines([first, leg('B2', '05080100', '05080315')], true)).toEqual([
    '2023-05-07(周日)21:00至03:15+1天',
    '海岛航空 | 上海浦东 | 返回',
  ])
})

test('of three segments the first and the last are told, and the time between them', () => {
  expect(
    summariseDirection([first, leg('B2', '05080100', '05080200'), leg('C3', '05080400', '05080505')]),
  ).toMatchObject({
    flights: 'A1·C3',
    date: '05月07日 周7',
    total: '8h5m',
    to: { time: '05:05', later: '+1天', place: 'after C3' },
    middle: { kind: '中转', time: '4h30m', place: 'after A1' },
  })
})

test.each([
  [
    { stopCity: ['南宁', '海口'], stopCities: 'NNG', duration: 100 },
    { kind: '经停', time: '0h50m', place: '南宁, 海口' },
  ],
  [{ stopCity: ['南宁'] }, { kind: '经停', time: '0m', place: '南宁' }],
  [{ stopCity: [], stopCities: 'NNG' }, undefined],
])('the stop of %j', (stop, middle) => {
  expect(summariseDirection([{ ...first, ...stop }]).middle).toEqual(middle)
})
