import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { PAGE_SIZE } from './common'

// Specials with a wheel of fortune.

/** One special; group buys and flash sales are in `groupOrTimeActivityDetail`. */
export const activityInfo = (parameters: { id: number }) => main.get('/special/details', parameters, WITH_TOKEN)

/** `paging_id` is a tab of the special. */
export const activityPackageList = (parameters: { special_id: number; paging_id: number; page: number }) =>
  main.get('/special/activity/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** Starts a draw; `number` draws are left. */
export const lotteryProgram = (parameters: { special_id: number }) =>
  main.get<{ identification: number; number?: number }>('/special/lottery/program', parameters, WITH_TOKEN)

/** Asked again until the draw has its prize. */
export const lotteryResult = (parameters: { special_id: number; identification: number }) =>
  main.get('/special/lottery/result', parameters, WITH_TOKEN)

/** A share brings more draws. */
export const activityShare = (parameters: { special_id: number }) =>
  main.get<{ number?: number }>('/special/share', parameters, WITH_TOKEN)

export const myGift = () => main.get('/special/prizes', { page: 1, page_size: 100 }, WITH_TOKEN)

// Specials of a holiday.

export const getHolidayActivityDetail = (parameters: { id: number }) =>
  main.get('/special/correct/detail', parameters, WITH_TOKEN)

export const holidayActivityRecommend = (parameters: { id: number }) =>
  main.get('/special/correct/waterfalls', { ...parameters, page: 1, page_size: 100 }, WITH_TOKEN)

/** `id` is that of the special, not of a coupon. */
export const receiveHolidayActivityCoupon = (parameters: { id: number }) =>
  main.get('/special/correct/receive', parameters, WITH_TOKEN)
