import { refuse } from '../../base/endpoint.ts'
import { type Hotel, hotels } from './seed/hotels.ts'
import type { Plan, Room } from './seed/rooms.ts'

const UNKNOWN = '没有找到这家酒店'

export const findHotel = (id: number): Hotel => hotels.find((hotel) => hotel.id === id) ?? refuse(UNKNOWN)

export const findByDidaId = (id: number): Hotel => hotels.find((hotel) => hotel.dida_id === id) ?? refuse(UNKNOWN)

export function findPlan({ rooms }: Hotel, id: string): { room: Room; plan: Plan } {
  const plans = rooms.flatMap((room) => room.plans.map((plan) => ({ room, plan })))
  return plans.find(({ plan }) => plan.id === id) ?? refuse('没有找到这个房型')
}
