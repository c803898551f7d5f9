/*
 * Answers with fixed contact details for customer service, whoever asks.
 */
import type { CustomerService } from '../src/service/api/service-chat.ts'
import type { Endpoints } from './base/endpoint.ts'

export const endpoints: Endpoints = {
  'GET /customer/service': (): CustomerService => ({ tel: '400-000-0000', net: '+86-20-0000-0000', url: '' }),
}
