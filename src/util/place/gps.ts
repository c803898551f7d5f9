/** Latitude and longitude in degrees. */
export type Position = [latitude: number, longitude: number]

const PI = Math.PI
const BD_ANGLE = (PI * 3000) / 180
/** The ellipsoid of Krasovsky: its longer half axis and its eccentricity squared. */
const AXIS = 6378245
const ECCENTRICITY = 0.006693421622965943

const METRES_PER_DEGREE = 111_195

/** As the crow flies; the longer the way, the rougher. */
export function metresBetween([latitude, longitude]: Position, [otherLatitude, otherLongitude]: Position): number {
  const eastward = (otherLongitude - longitude) * Math.cos(((latitude + otherLatitude) * PI) / 360)
  return Math.hypot(otherLatitude - latitude, eastward) * METRES_PER_DEGREE
}

const wave = (size: number, angle: number) => (size * Math.sin(angle) * 2) / 3

/**
 * Maps in China are shifted on purpose. The back end's positions are in the system of Baidu Maps (BD-09); most Chinese
 * maps use GCJ-02, the rest of the world WGS-84.
 */
export const GpsUtil = {
  bd09ToGps84(latitude: number, longitude: number): Position {
    const [lat, lon] = GpsUtil.gcj02ToGps84(...GpsUtil.bd09ToGcj02(latitude, longitude))
    return [GpsUtil.retain6(lat), GpsUtil.retain6(lon)]
  },

  bd09ToGcj02(latitude: number, longitude: number): Position {
    const x = longitude - 0.0065
    const y = latitude - 0.006
    const radius = Math.hypot(x, y) - 0.00002 * Math.sin(y * BD_ANGLE)
    const angle = Math.atan2(y, x) - 0.000003 * Math.cos(x * BD_ANGLE)
    return [radius * Math.sin(angle), radius * Math.cos(angle)]
  },

  /** The shift can't be undone exactly: the one at the shifted place is nearly the same. */
  gcj02ToGps84(latitude: number, longitude: number): Position {
    const [shiftedLatitude, shiftedLongitude] = GpsUtil.transform(latitude, longitude)
    return [2 * latitude - shiftedLatitude, 2 * longitude - shiftedLongitude]
  },

  /** From WGS-84 to GCJ-02; outside China they are the same. */
  transform(latitude: number, longitude: number): Position {
    if (GpsUtil.outOfChina(latitude, longitude)) return [latitude, longitude]
    const x = longitude - 105
    const y = latitude - 35
    const angle = (latitude / 180) * PI
    const bulge = 1 - ECCENTRICITY * Math.sin(angle) ** 2
    const meridian = (AXIS * (1 - ECCENTRICITY)) / (bulge * Math.sqrt(bulge))
    const parallel = (AXIS / Math.sqrt(bulge)) * Math.cos(angle)
    return [
      latitude + (GpsUtil.transformLat(x, y) * 180) / (meridian * PI),
      longitude + (GpsUtil.transformLon(x, y) * 180) / (parallel * PI),
    ]
  },

  transformLat(x: number, y: number): number {
    return (
      -100 +
      2 * x +
      3 * y +
      0.2 * y * y +
      0.1 * x * y +
      0.2 * Math.sqrt(Math.abs(x)) +
      wave(20, 6 * PI * x) +
      wave(20, 2 * PI * x) +
      wave(20, PI * y) +
      wave(40, (PI * y) / 3) +
      wave(160, (PI * y) / 12) +
      wave(320, (PI * y) / 30)
    )
  },

  transformLon(x: number, y: number): number {
    return (
      300 +
      x +
      2 * y +
      0.1 * x * x +
      0.1 * x * y +
      0.1 * Math.sqrt(Math.abs(x)) +
      wave(20, 6 * PI * x) +
      wave(20, 2 * PI * x) +
      wave(20, PI * x) +
      wave(40, (PI * x) / 3) +
      wave(150, (PI * x) / 12) +
      wave(300, (PI * x) / 30)
    )
  },

  outOfChina(latitude: number, longitude: number): boolean {
    return longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271
  },

  retain6: (value: number): number => Number(value.toFixed(6)),
}
