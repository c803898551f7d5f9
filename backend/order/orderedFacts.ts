import type { OrderedFact } from '../../src/service/api/common.ts'
import { formatFixed } from '../../src/util/money.ts'
import type { Whole } from '../base/endpoint.ts'
import type { Line } from '../base/operator.ts'
import type { KeptRefund } from './store.ts'

/** A line of what was ordered; none where there is nothing to say. */
export const says = (label: string, value: string | undefined, price?: number): Whole<OrderedFact>[] =>
  value ? [{ label, value, price: price ? formatFixed(price) : null }] : []

/** Such lines as a cell in a table of the staff. */
export const asCell = (lines: readonly OrderedFact[]): Line[] =>
  lines.map(({ label, value }) => ({ text: `${label}：${value}` }))

/** How a customer explains a request, with what proves it. */
export const explains = ({ caption, phone, assets }: Pick<KeptRefund, 'caption' | 'phone' | 'assets'>): Line => ({
  text: `${caption} ${phone}`,
  files: assets.map((url, place) => ({ name: `凭证${place + 1}`, url })),
})
