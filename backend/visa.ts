import { ProductType } from '../src/service/kinds.ts'
import { sell } from './order/sell.ts'
import { seededVisaOrders } from './seed/order/visas.ts'

export interface VisaApplication {
  /** How long it takes once all documents are in. */
  readonly workingDays: number
  readonly username: string
  readonly phone: string
}

sell<VisaApplication>(ProductType.visa, {
  describe: ({ title, details: { workingDays, username, phone } }) => ({
    title,
    product_info: { visa_info: { title, sign_out_number: workingDays }, username, phone },
  }),
}).seed(seededVisaOrders)
