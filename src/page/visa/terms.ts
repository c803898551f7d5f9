import { today } from '@/app/time/AppTime'
import type { VisaProduct } from '@/service/api/visa'
import { addAmounts } from '@/util/money'
import { addDays } from '@/util/time'

/** The price for one applicant. */
export const unitPriceOf = ({ consulate_fees, service_charge }: VisaProduct): number =>
  addAmounts(consulate_fees, service_charge)

/** How long the visa takes. The app calls these working days, but adds them to a date as calendar days. */
export const daysToIssue = ({ sign_out_number }: VisaProduct): number => Number(sign_out_number) || 0

export const earliestDeparture = (visa: VisaProduct): Date => addDays(today(), daysToIssue(visa))
