import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'

/** `status` 0: all trips. */
export const orderTripList = ({ status }: { status: number }) =>
  main.get('/order/trip/list', { status: status || undefined }, WITH_TOKEN)

export const tripDays = (parameters: { order_sn: string }) => main.get('/order/trip/trips', parameters, WITH_TOKEN)

export const tripInfo = (parameters: { order_sn: string; day: number }) =>
  main.get('/order/trip/info', parameters, WITH_TOKEN)

export const delTrip = (parameters: { order_sn: string }) => main.get('/order/trip/delete', parameters, WITH_TOKEN)
