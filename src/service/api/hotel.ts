import { WITH_TOKEN } from '../BaseService'
import { host } from '../host'
import { main } from '../main'
import { PAGE_SIZE, startPayment } from './common'

// All dates here are texts like "2024-05-01".

/** `type`: 0 cities of China, 1 cities abroad; `isRecommend` 1: those to show before a search. */
export type CityQuery = { type: 0 | 1; keyword: string; isRecommend?: 0 | 1 }

export const hotelCity = ({ type, keyword, isRecommend = 0 }: CityQuery) =>
  main.get('/hotel/citys', { page: 1, page_size: PAGE_SIZE, type, keyword, is_recommend: isRecommend })

export type HotelQuery = {
  /** The code of the city. */
  destination: string
  in_date: string
  out_date: string
  page?: number
  name?: string
  /** The chosen classes. */
  starStr?: string
  /** The lowest and the highest price. */
  from?: number
  to?: number
  /** Adults and children. */
  num?: number
  /** Where the user is. */
  lat?: number
  lng?: number
}

export const hotelSearch = ({ page = 1, from = 0, to = 99999, starStr, lat, lng, ...parameters }: HotelQuery) =>
  main.get('/hotel/search', {
    ...parameters,
    page,
    page_size: 49,
    distance: 10,
    star_str: starStr,
    from,
    to,
    latitude: lat,
    longitude: lng,
  })

export const hotelInfo = (parameters: { id: number }) => main.get('/hotel/info', parameters, WITH_TOKEN)

export type RoomQuery = { hotel_id: number; in_date: string; out_date: string; adult_num: number }

/** Prices are always those of one room without children. */
export const hotelRoomPriceList = (parameters: RoomQuery) =>
  main.get('/hotel/room/price/list', { ...parameters, page_size: PAGE_SIZE, children_num: 0, room_num: 1 })

export const hotelRoomInfo = (parameters: { hotel_id: number; dida_room_id: number }) =>
  main.get('/hotel/room_info', parameters)

/** Adds the hotel to the favourites or takes it out. */
export const hotelFavorite = (parameters: { id: number }) => main.get('/hotel/favorite', parameters, WITH_TOKEN)

export const hotelCommentList = (parameters: { id: number; page: number }) =>
  main.get('/hotel/comments', { ...parameters, page_size: 10, order_field: null })

type Stay = { hotel_id: number; in_date: string; out_date: string; room_num: number; user_coupon_id?: number }

/** The guests of one room: `nums` are "adults,children", `ages` those of the children. */
export type RoomOccupancy = { nums: string; ages: string }

export type PriceCheck = Stay & { plan_id: string; occupancy: RoomOccupancy[] }

export const hotelRoomPriceConfirm = ({ occupancy, ...parameters }: PriceCheck) =>
  main.get(
    '/hotel/price/confirm',
    { ...parameters, occupancy_json: JSON.stringify(occupancy), currency: 'CNY', nationality: 'CN' },
    WITH_TOKEN,
  )

export type HotelOrder = Stay & {
  room_id: number
  /** From the price check. */
  dida_reference_no: string
  /** One text per guest, its fields joined by commas. */
  guest_list: string[]
  contact_firstname: string
  contact_lastname: string
  contact_phone: string
  contact_email: string
  pay_config_id: number
}

export const hotelBook = (order: HotelOrder) => {
  host.showToast('确认订单')
  return startPayment('/hotel/book', order)
}

/** Cancels nothing: `Amount` is what the hotel would keep if the order were cancelled now. */
export const hotelCancel = (parameters: { order_sn: string }) =>
  main.get<{ Amount?: number | null }>('/hotel/cancel', parameters, WITH_TOKEN)
