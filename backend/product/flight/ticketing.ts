import type { Routing } from '../../../src/service/api/flight.ts'
import type { Whole } from '../../base/endpoint.ts'
import { MINUTE } from '../../base/time.ts'

export const TIME_TO_PAY = 40 * MINUTE

export const reasons = {
  refund: ['行程有变，自愿退票', '航班延误或取消', '身体原因无法乘机', '签证被拒', '乘机人信息填写错误', '其他原因'],
  rebooking: ['行程有变，自愿改签', '航班延误或取消', '身体原因无法乘机', '日期选择错误', '其他原因'],
} as const

/** One for each passenger. Where another airline flies back, that way has a ticket of its own. */
export function ticketNumbers(
  { fromSegments, retSegments }: Whole<Routing>,
  passengers: number,
  serial: number,
): string[] {
  const carriers = new Set([fromSegments?.[0]?.carrier, retSegments?.[0]?.carrier].filter(Boolean))
  return Array.from({ length: passengers }, (_, place) =>
    [...carriers].map((_, way) => `${781 + way * 99}-${2_458_610_000 + serial * 20 + place}`).join('/'),
  )
}
