import { EventType } from '../../../../../src/service/model/kinds.ts'
import type { PictureName, VideoName } from '../../../../base/pictureNames.ts'

// The words in which the tours' programmes are written.

export interface Stop {
  readonly type: (typeof EventType)[keyof typeof EventType]
  readonly time: string
  readonly text: string
  readonly remark?: string
  /** What is seen, eaten, ridden or slept in. */
  readonly name?: string
  readonly picture?: PictureName
}

export interface Day {
  readonly title: string
  readonly stops: readonly Stop[]
}

export interface LinePlan {
  readonly title: string
  /** Yuan above the tour's own price. */
  readonly extra: number
  /** What only this line has on the first day; it takes the place of a stop at the same time. */
  readonly special?: Stop
}

export interface Programme {
  readonly highlight: string
  readonly video?: VideoName
  /** The first is the cheapest. */
  readonly lines: readonly LinePlan[]
  readonly days: readonly Day[]
  /** What to bring or to know. */
  readonly advice: string
  /** By travellers. */
  readonly praise: readonly string[]
  readonly adultsOnly?: boolean
  /** The weekdays on which it runs, 0 for Sunday; all of them without. */
  readonly weekdays?: readonly number[]
}

const named =
  (type: Stop['type']) =>
  (time: string, name: string, picture: PictureName, text: string, remark?: string): Stop => ({
    type,
    time,
    name,
    picture,
    text,
    remark,
  })

const plain =
  (type: Stop['type']) =>
  (time: string, text: string, remark?: string): Stop => ({ type, time, text, remark })

export const meal = named(EventType.meal)
export const sight = named(EventType.sight)
export const hotel = named(EventType.hotel)
export const free = plain(EventType.freeTime)
/** Where people meet or part. */
export const point = plain(EventType.other)

const vehicles = {
  'car-saloon': '5座舒适轿车',
  'car-seven-seat': '7座商务车',
  'car-minibus': '14座空调中巴',
  'car-coach': '33座旅游大巴',
  'car-off-road': '四驱越野车',
  'car-island-taxi': '敞篷双条车',
  speedboat: '双引擎快艇',
  catamaran: '双体帆船',
  'long-tail-boat': '木制长尾船',
  'big-ferry': '双层快船',
  yacht: '42英尺游艇',
} as const

export const ride = (time: string, vehicle: keyof typeof vehicles, text: string, remark?: string): Stop =>
  named(EventType.vehicle)(time, vehicles[vehicle], vehicle, text, remark)

export const day = (title: string, ...stops: Stop[]): Day => ({ title, stops })

export const line = (title: string, extra = 0, special?: Stop): LinePlan => ({ title, extra, special })
