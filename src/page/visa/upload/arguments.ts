import type { OrderRecord } from '@/service/api/order'
import type { ApplicantEntry, Material } from '@/service/api/visa'
import type { ProductType } from '@/service/model/kinds'

export interface UserMaterialArguments {
  readonly type: ProductType
  readonly orderId: string
  /** As the opener has it, which may be out of date. */
  readonly orderInfo: OrderRecord
  /** The applicant to begin with; else the first. */
  readonly applyUserId?: number
}

export interface UploadArguments {
  readonly orderInfo: OrderRecord
  readonly applicant: ApplicantEntry
  readonly material: Material
  readonly isNecessary: boolean
}
