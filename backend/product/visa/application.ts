import type { MaterialFile, VisaOrder } from '../../../src/service/api/visa.ts'
import type { Whole } from '../../base/endpoint.ts'

/** A traveller as an order keeps them. No two applicants of any orders have the same id. */
export interface Applicant {
  readonly id: number
  readonly name: string
  /** The id of the kind of applicant. */
  readonly vocation: number
}

export interface VisaApplication {
  /** How long it takes once all documents are in. */
  readonly workingDays: number
  readonly start_date: string
  readonly contact: Pick<VisaOrder, 'user_name' | 'mobile' | 'email'>
  readonly applicants: readonly Applicant[]
  readonly issued_at?: string
}

/** A file that an applicant has handed in for a material. It stays if the applicant's kind is changed, and changed back. */
export interface HandedFile extends Readonly<Pick<Whole<MaterialFile>, 'name' | 'type' | 'url'>> {
  readonly id: number
  readonly user_id: number
  readonly applicant_id: number
  readonly material_id: number
}
