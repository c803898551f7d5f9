import type { BookedEvent } from '@/service/api/itinerary'
import type { EventPlace, EventVehicle, TripEvent } from '@/service/api/tour'
import { EventType } from '@/service/model/kinds'

/** What an event of a tour's schedule names: a meal, a vehicle, a sight or a hotel. */
export interface EventCard {
  readonly picture: string | undefined
  readonly title: string | undefined
  readonly secondTitle?: string
  readonly subtitle?: string
}

const pictureOf = (thumbnails: EventPlace['thumbnails'], covers: string[] | undefined) =>
  thumbnails?.length ? thumbnails[0]?.url : covers?.[0]

const placeCard = ({ thumbnails, covers, name }: EventPlace): EventCard => ({
  picture: pictureOf(thumbnails, covers),
  title: name,
})

const vehicleCard = ({ thumbnails, covers, model, name }: EventVehicle): EventCard => ({
  picture: pictureOf(thumbnails, covers?.icon),
  title: model,
  subtitle: name,
})

const cardsByType: Record<number, (event: TripEvent) => EventCard[] | undefined> = {
  [EventType.meal]: (event) => event.eat_info?.map(placeCard),
  [EventType.vehicle]: (event) => event.car_info?.map(vehicleCard),
  [EventType.sight]: (event) => event.place_info?.map(placeCard),
  [EventType.hotel]: (event) => event.hotel_info?.map(placeCard),
}

export const eventCards = (event: TripEvent): EventCard[] => cardsByType[event.event_type]?.(event) ?? []

const bookedVehicleCard = (vehicle: EventVehicle): EventCard => ({
  ...vehicleCard(vehicle),
  title: vehicle.name,
  secondTitle: vehicle.model,
  subtitle: vehicle.license,
})

/** The cards of an event on a booked trip. There each vehicle is known, with its licence plate. */
export function bookedCards({ car_info, hotel_info, ...event }: BookedEvent): EventCard[] {
  if (event.event_type === EventType.vehicle) return car_info?.map(({ info }) => bookedVehicleCard(info ?? {})) ?? []
  return eventCards({ ...event, hotel_info: hotel_info?.map(({ info }) => info ?? {}) })
}
