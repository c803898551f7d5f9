import { navigator } from '@/navigation/Navigator'
import { ProductType } from '@/service/model/kinds'
import { readId } from '@/util/json'

const PAGES: Partial<Record<number, '/packageInfo' | '/home/transfer/info' | '/home/ship/info'>> = {
  [ProductType.tour]: '/packageInfo',
  [ProductType.transfer]: '/home/transfer/info',
  [ProductType.ferry]: '/home/ship/info',
}

/** Opens the page of a tour, a transfer or a ferry at its everyday price, outside of promotions. Does nothing for other products. */
export function openProduct(type: number | undefined, id: number | string | undefined): void {
  const page = PAGES[type ?? ProductType.all]
  if (page && Number.isInteger(Number(id ?? 0))) void navigator.open(page, readId(id ?? 0))
}
