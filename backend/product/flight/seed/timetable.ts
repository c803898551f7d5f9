import type { FareRules } from '../../../../src/service/api/flight.ts'
import type { Whole } from '../../../base/endpoint.ts'

export const airlines = {
  CA: '朝霞航空',
  MU: '云帆航空',
  CZ: '南风航空',
  '3U': '青屿航空',
  HU: '望舒航空',
  ZH: '金穗航空',
  MF: '鹭洲航空',
  HO: '海岛航空',
  '9C': '小满航空',
  TG: '金象航空',
  SQ: '珊瑚海联合航空',
}
export type Carrier = keyof typeof airlines

export const aircraft = ['空客320', '波音737', '空客321', '商飞C919', '空客330', '波音787']

type Terms = Omit<Whole<FareRules>, 'baggage'> & { policyCategory: number; pieces: number; kilos: number }

export const fareKinds = {
  saver: {
    policyCategory: 0,
    pieces: 1,
    kilos: 15,
    refunds: [
      { refundType: 0, refundStatus: 'H', refundFee: '300', remark: '起飞前2小时以上申请，税费全额退还' },
      { refundType: 1, refundStatus: 'T', refundFee: null, remark: '已乘坐任一航段' },
      { refundType: 3, refundStatus: 'T', refundFee: null, remark: '未按时登机' },
    ],
    changes: [
      { changeType: 0, changeStatus: 'H', changeFee: '200', remark: '另需补足票价差额' },
      { changeType: 1, changeStatus: 'T', changeFee: null, remark: '航班起飞以后' },
    ],
  },
  standard: {
    policyCategory: 1,
    pieces: 1,
    kilos: 23,
    refunds: [
      { refundType: 0, refundStatus: 'H', refundFee: '100', remark: '起飞前2小时以上申请' },
      { refundType: 1, refundStatus: 'E', refundFee: null, remark: '扣除已乘坐航段的票款' },
      { refundType: 2, refundStatus: 'H', refundFee: '260', remark: '起飞前2小时以内申请' },
    ],
    changes: [
      { changeType: 0, changeStatus: 'F', changeFee: null, remark: '可改期一次，需补足票价差额' },
      { changeType: 2, changeStatus: 'H', changeFee: '150', remark: '起飞前2小时以内申请' },
      { changeType: 3, changeStatus: 'E', changeFee: null, remark: '未按时登机' },
    ],
  },
  flexible: {
    policyCategory: 2,
    pieces: 2,
    kilos: 23,
    refunds: [
      { refundType: 0, refundStatus: 'F', refundFee: null, remark: '起飞前随时申请' },
      { refundType: 1, refundStatus: 'E', refundFee: null, remark: '扣除已乘坐航段的票款' },
    ],
    changes: [
      { changeType: 0, changeStatus: 'F', changeFee: null, remark: '不限次数' },
      { changeType: 1, changeStatus: 'H', changeFee: '80', remark: '起飞后24小时以内申请' },
    ],
  },
} satisfies Record<string, Terms>

/** One of the connections that every route has each day. */
export interface Connection {
  /** The hour around which it leaves. */
  readonly hour: number
  /** One for each segment. */
  readonly carriers: readonly [Carrier, ...Carrier[]]
  /** Its price relative to the usual one. */
  readonly share: number
  readonly fare: keyof typeof fareKinds
  /** Without a number there are plenty. */
  readonly seats?: number
  /** How many minutes longer it takes than usual. */
  readonly slowerBy?: number
  readonly landsOnTheWay?: boolean
  readonly includesTax?: boolean
  /** The airline no longer honours what it lists: the price check fails. */
  readonly isStale?: boolean
}

export const connections: readonly Connection[] = [
  { hour: 6, carriers: ['MU', 'ZH'], share: 0.72, fare: 'saver' },
  { hour: 7, carriers: ['CA'], share: 1.08, fare: 'standard' },
  { hour: 9, carriers: ['3U'], share: 0.86, fare: 'saver', slowerBy: 50, landsOnTheWay: true },
  { hour: 10, carriers: ['HO'], share: 1, fare: 'standard', seats: 4, includesTax: true },
  { hour: 8, carriers: ['9C', 'TG', 'TG'], share: 0.8, fare: 'saver', seats: 6 },
  { hour: 13, carriers: ['CZ'], share: 1.42, fare: 'flexible' },
  { hour: 14, carriers: ['MF', 'MF'], share: 0.92, fare: 'standard', includesTax: true },
  { hour: 16, carriers: ['SQ'], share: 1.2, fare: 'standard', seats: 2 },
  { hour: 18, carriers: ['MU'], share: 1.14, fare: 'standard' },
  { hour: 22, carriers: ['HU'], share: 0.96, fare: 'saver', seats: 1, slowerBy: 20, isStale: true },
]

/** No flights on this day, counted from today. */
export const QUIET_DAY = 12
