import { ProductType } from '../../src/service/kinds.ts'
import { sell } from '../order/sell.ts'
import { seededVisaOrders } from '../seed/order/visas.ts'
import type { VisaApplication } from './application.ts'

sell<VisaApplication>(ProductType.visa, {
  describe: ({ title, details: { workingDays, username, phone } }) => ({
    title,
    product_info: { visa_info: { title, sign_out_number: workingDays }, username, phone },
  }),
}).seed(seededVisaOrders)
