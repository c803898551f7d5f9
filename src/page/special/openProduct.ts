import { navigator } from '@/navigation/Navigator'
import type { PromotedProduct } from '@/service/api/special'
import { ProductType } from '@/service/kinds'

const PAGES: Partial<Record<number, '/packageInfo' | '/home/transfer/info' | '/home/ship/info'>> = {
  [ProductType.tour]: '/packageInfo',
  [ProductType.transfer]: '/home/transfer/info',
  [ProductType.ferry]: '/home/ship/info',
}

/** Does nothing for products that this app doesn't know. */
export function openProduct({ ass_type, ass_id }: PromotedProduct): void {
  const page = PAGES[ass_type ?? 0]
  const id = Number(ass_id ?? 0)
  if (page && Number.isInteger(id)) void navigator.open(page, id)
}
