import type { Position } from '@/util/place/gps'

/** Where the phone is (WGS-84); asks the user when they haven't decided yet. Fails after `timeLimit` milliseconds. */
export function currentPosition(timeLimit?: number, { precise = false } = {}): Promise<Position> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve([coords.latitude, coords.longitude]),
      reject,
      // The time that the user takes to decide doesn't count.
      { timeout: timeLimit, enableHighAccuracy: precise },
    )
  })
}
