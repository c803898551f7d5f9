import type { ProductType } from '../../../../src/service/model/kinds.ts'
import type { PictureName, VideoName } from '../../../base/pictureNames.ts'

export type RideType = ProductType.ferry | ProductType.transfer

/** Its name, and the yuan that it adds to the lowest price. */
export type OptionPlan = readonly [name: string, extra: number]

/** A ferry or a transfer. No two have the same id, for their coupons go by one product type. */
export interface Ride {
  readonly id: number
  readonly type: RideType
  readonly name: string
  readonly tab: string
  readonly place: string
  /** The first is its cover. */
  readonly pictures: readonly [PictureName, ...PictureName[]]
  readonly video?: VideoName
  /** The lowest that travellers see; none while the supplier hasn't named one. */
  readonly price: number | null
  /** Up to three: the class, the package and the make. An empty one isn't offered. */
  readonly groups: readonly (readonly OptionPlan[])[]
  /** Two options that don't go together. */
  readonly clash?: readonly [string, string]
  readonly services: readonly (readonly [name: string, detail: string])[]
  readonly highlight: string
  /** Transfers: the airport or pier at which every line begins or ends. */
  readonly terminal?: string
}
