/*
 * Turns a compact table of visa applications into order seeds, one for each row. Ages are given in
 * days before now instead of dates, so the table doesn't grow stale. The function builds new
 * objects on each call, so a caller that changes them leaves the table as it was.
 */
import type { OrderStage } from '../../../src/service/orderStage.ts'
import type { OrderSeed } from '../../order/seed.ts'
import type { VisaApplication } from '../../visa/application.ts'

/**
 * Read by position, so `total` and `workingDays`, both numbers, can be swapped without a type
 * error.
 */
const applications: [stage: OrderStage, daysAgo: number, title: string, total: number, workingDays: number][] = [
  ['underWay', 2, '泰国旅游签证（贴纸签）', 230, 5],
  ['unpaid', 0, '日本单次旅游签证（上海送签）', 598, 8],
  ['toConfirm', 4, '澳大利亚旅游签证（电子签，一年多次）', 1180, 20],
  ['refunding', 13, '韩国五年多次旅游签证', 799, 10],
  ['cancelled', 20, '新西兰访问签证（电子签）', 1650, 25],
  ['toReview', 45, '新加坡个人旅游签证（电子签）', 560, 4],
  ['refunded', 75, '法国申根短期旅游签证', 1299, 15],
  ['completed', 130, '越南单次入境电子签证', 199.5, 3],
]

/**
 * `product_id` follows from the row's place: the second row gets 2. A row inserted higher up
 * shifts the ids below it.
 */
export const seededVisaOrders = (): OrderSeed<VisaApplication>[] =>
  applications.map(([stage, daysAgo, title, total, workingDays], place) => ({
    stage,
    daysAgo,
    product_id: place + 1,
    title,
    total,
    details: { workingDays, username: '林小满', phone: '13800138000' },
  }))
