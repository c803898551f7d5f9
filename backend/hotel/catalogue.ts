/*
 * Finds a hotel by either of its two ids, and refuses if there is none.
 */
import { refuse } from '../base/endpoint.ts'
import { type Hotel, hotels } from '../seed/hotel/hotels.ts'

const UNKNOWN = '没有找到这家酒店'

export const findHotel = (id: number): Hotel => hotels.find((hotel) => hotel.id === id) ?? refuse(UNKNOWN)

export const findByDidaId = (id: number): Hotel => hotels.find((hotel) => hotel.dida_id === id) ?? refuse(UNKNOWN)
