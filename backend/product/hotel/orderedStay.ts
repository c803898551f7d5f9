import type { ChargeStep } from './quote.ts'

export interface OrderedStay {
  readonly in_date: string
  readonly out_date: string
  readonly contact_email: string
  readonly contact_phone: string
  /** The room and its meals, and how many were taken. */
  readonly room?: string
  readonly rooms?: number
  /** Each as "room,name,name,1", a child with 0 at the end. */
  readonly guest_list?: readonly string[]
  /** The earliest first. Before that, cancelling is free. */
  readonly steps: readonly ChargeStep[]
}
