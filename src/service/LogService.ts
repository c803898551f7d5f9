import { whenIdle } from '@/platform/phone/idle'
import { app } from './connection/app'
import { BaseService, type RequestOptions } from './connection/BaseService'
import { Env } from './connection/Env'
import { channelId, devicePlatform } from './connection/installation'
import { ProductType } from './model/kinds'

// Usage events are sent as they happen; nobody waits for the answers.

const log = new BaseService('/log')
const QUIETLY: RequestOptions = { needToken: true, logData: false }

export enum LogAction {
  detailViewed = 4,
  /** A booking button was tapped, or a guide opened. */
  bookingStarted = 7,
  orderCreated = 8,
  noteViewed = 10,
  advertTapped = 22,
  /** A button of a page's icon grid, or a recommendation of the shop. */
  channelTapped = 23,
  shared = 24,
}

/** `id` is that of the product, note or advert. `productType` stays `tour` for what isn't a product. */
export async function appLog(
  action: LogAction,
  id: number | null | undefined,
  productType: ProductType = ProductType.tour,
) {
  const doing = { op: action, tp: productType, lid: id ?? 0, t: app.serverNow(), d: 0, cid: channelId() }
  // The request waits until the screen shows what the tap does.
  await whenIdle()
  return log.post<unknown>('/v1/log', doing, QUIETLY)
}

export const appStart = () =>
  log.post<unknown>(
    '/v1/appStart',
    { plat_tag: Env.platformTag, source: devicePlatform() ?? null, channel_id: channelId() },
    { needToken: true },
  )

/** Sent every minute while the app is in use. */
export const appTime = () => log.post<unknown>('/v1/appTime', { channel_id: channelId() }, QUIETLY)

export enum VideoWatching {
  started = 1,
  goingOn = 2,
  stopped = 3,
}

export const viewVideoTime = (type: VideoWatching) => log.post<unknown>('/v1/viewTime', { type }, QUIETLY)
