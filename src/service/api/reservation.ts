import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'

export type ReservedTravellers = {
  /** The package. */
  pid: number
  date: string
  /** The ids of the travellers. */
  members: number[]
}

export const hotelAndCar = ({ pid, date, members }: ReservedTravellers) =>
  main.get('/order/hotel_car', { pid, date, 'members[]': members }, WITH_TOKEN)

export const carList = (parameters: { pid: number; start: string; end: string }) =>
  main.get('/order/select_car', { ...parameters, tags: '' }, WITH_TOKEN)

/** `hotel` and `car` as the order has them, see `PackageOrder`. */
export type ReservedDays = ReservedTravellers & { hotel: string[]; car: string[] }

export const orderPriceInfo = ({ pid, date, members, hotel, car }: ReservedDays) =>
  main.get('/order/price/info', { pid, date, 'members[]': members, 'hotel[]': hotel, 'car[]': car }, WITH_TOKEN)
