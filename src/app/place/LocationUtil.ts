import { currentPosition } from '@/platform/phone/location'
import { permissionState, requestPermission } from '@/platform/phone/permissions'
import { ToastUtil } from '../feedback/ToastUtil'
import { findPlace, type Place } from './findPlace'

/** If the phone hasn't found its position after this time, the app gives up. Outdoors it can take that long. */
const TIME_LIMIT = 10_000
const NOT_ALLOWED = '请开启定位权限'

let lastPlace: Place | undefined

export const LocationUtil = {
  /** Whether the app may locate the phone; asks the user when they haven't decided yet. */
  async checkPermission(): Promise<boolean> {
    if ((await permissionState('location')) !== 'denied') return requestPermission('location')
    ToastUtil.showToast(NOT_ALLOWED)
    return false
  },

  /** The user's location: the last known one unless a fresh one is wanted; none when it can't be found. */
  async getCurrentPlacemarkFirst(refresh: boolean, { showToast = true } = {}): Promise<Place | undefined> {
    if (lastPlace && !refresh) return lastPlace
    try {
      if (!(await LocationUtil.checkPermission())) return undefined
      lastPlace = (await findPlace(await currentPosition(TIME_LIMIT))) ?? lastPlace
      return lastPlace
    } catch {
      if (showToast) ToastUtil.showToast(NOT_ALLOWED)
      return undefined
    }
  },
}
