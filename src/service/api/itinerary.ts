import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'

/** A tour that was paid for. */
export interface Trip {
  /** The number of its order. */
  order_sn: string
  title: string
  start_date: string
  day_num: number
  /** 0 to be confirmed, 1 still to come, 2 under way, 3 over. */
  trip_status: number
  /** That of its order. */
  package_status: number
  thumbnails?: { url: string }[] | null
  covers?: string[] | null
}

/** `status` 0: all trips. */
export const orderTripList = ({ status }: { status: number }) =>
  main.get<Trip[]>('/order/trip/list', { status: status || undefined }, WITH_TOKEN)

export const tripDays = (parameters: { order_sn: string }) => main.get('/order/trip/trips', parameters, WITH_TOKEN)

export const tripInfo = (parameters: { order_sn: string; day: number }) =>
  main.get('/order/trip/info', parameters, WITH_TOKEN)

export const delTrip = (parameters: { order_sn: string }) => main.get('/order/trip/delete', parameters, WITH_TOKEN)
