import type { MapLabel } from '@/service/api/map'
import type { Position } from '@/util/place/gps'

export const SOUTH_WEST: Position = [7.62331792417213, 98.1939057736007]
export const NORTH_EAST: Position = [8.217050190365, 98.5372347353424]
export const CENTRE: Position = [7.93018405726857, 98.3485702544715]

export const FARTHEST_ZOOM = 11
export const CLOSEST_ZOOM = 15

export const isOnIsland = ([latitude, longitude]: Position): boolean =>
  latitude >= SOUTH_WEST[0] && latitude <= NORTH_EAST[0] && longitude >= SOUTH_WEST[1] && longitude <= NORTH_EAST[1]

export type Detail = 'full' | 'reduced'

/**
 * How a label or marker is drawn at this zoom: whole from the zoom `hierarchy - 1` on, reduced one step before that,
 * and not at all from further away.
 */
export function detailAt(zoom: number, { hierarchy = 0 }: MapLabel): Detail | undefined {
  if (zoom >= hierarchy - 1) return 'full'
  return zoom === hierarchy - 2 ? 'reduced' : undefined
}

/** Returns nothing unless both are numbers, or texts of numbers. */
export function readPosition(latitude: unknown, longitude: unknown): Position | undefined {
  const position: Position = [Number.parseFloat(String(latitude)), Number.parseFloat(String(longitude))]
  return position.every(Number.isFinite) ? position : undefined
}

export interface Shown<Record> {
  /** The index of the record in the list. It is the same at every zoom, so Vue keeps the elements on the map. */
  readonly key: number
  readonly record: Record
  readonly position: Position
  readonly detail: Detail
}

export function shownAt<Record extends MapLabel>(zoom: number, records: readonly Record[]): Shown<Record>[] {
  return records.flatMap((record, key) => {
    const position = readPosition(record.hand_lng, record.hand_lat)
    const detail = detailAt(zoom, record)
    return position && detail ? { key, record, position, detail } : []
  })
}

/** The record that appears first when people zoom in, and the zoom from which it is drawn whole. */
export function foremostOf(records: readonly MapLabel[]): { position: Position; zoom: number } | undefined {
  const places = shownAt(Number.POSITIVE_INFINITY, records).map(({ position, record: { hierarchy = 0 } }) => ({
    position,
    zoom: hierarchy - 1,
  }))
  return places.sort((one, other) => one.zoom - other.zoom)[0]
}
