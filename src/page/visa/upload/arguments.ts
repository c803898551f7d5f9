import type { OrderRecord } from '@/service/api/order'
import type { ApplicantEntry, Material } from '@/service/api/visa'
import type { ProductType } from '@/service/model/kinds'

export interface VisaChecklistArgument {
  readonly type: ProductType
  readonly orderId: string
  /** The order as the page before knew it. It may be out of date. */
  readonly orderInfo: OrderRecord
  /** The id of the applicant whose materials are shown first. Without it, that is the first one. */
  readonly applyUserId?: number
}

export interface VisaUploadArgument {
  readonly orderInfo: OrderRecord
  readonly applicant: ApplicantEntry
  readonly material: Material
  readonly isNecessary: boolean
}
