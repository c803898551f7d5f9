import { main } from '../main'

export interface CustomerService {
  /** The number for calls from China, and from abroad. */
  tel?: string
  net?: string
  /** A customer-service page elsewhere. */
  url?: string | null
}

export const getCustomer = () => main.get<CustomerService>('/customer/service')
