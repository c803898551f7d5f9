import { momentOf } from '@/app/time/AppTime'
import type { OrderRecord } from '@/service/api/order'
import { stageOf } from '@/service/model/orderStage'
import { twoDigits } from '@/util/time'

/** Until when an order can be paid, in milliseconds; undefined if it needn't be paid, or has no deadline. */
export const deadlineOf = (order: OrderRecord | undefined): number | undefined =>
  order && stageOf(order) === 'unpaid' ? momentOf(order.out_time)?.getTime() : undefined

/** "2:05", "75:00": the minutes never become hours. */
export const formatTimeLeft = (seconds: number): string => `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}`
