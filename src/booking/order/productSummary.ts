import type { OrderedProduct } from '@/service/api/order'
import { ProductType } from '@/service/model/kinds'

/** The words before the dates of a stay or a ride, and before the working days that a visa takes. */
export interface Wording {
  readonly stay: string
  readonly ride: string
  /** Without these words a visa is shown like a ride. */
  readonly visa?: string
}

export const wordings = {
  list: { stay: '入住日期:', ride: '出发日期:', visa: '出签时间：收齐材料后预计' },
  page: { stay: '入住时间:', ride: '出发时间:' },
  refund: { stay: '入住时间:', ride: '出发时间:', visa: '出签时间:收起材料后预计' },
} satisfies Record<string, Wording>

export interface ProductSummary {
  /** A visa has none; an empty address shows the placeholder. */
  readonly picture?: string
  readonly title: string
  readonly detail: string
}

export function productSummary(order: OrderedProduct, type: ProductType, wording: Wording): ProductSummary {
  const { base, date, img, visa_info } = order.product_info ?? {}
  const title = order.title ?? ''
  if (type === ProductType.tour) {
    const days = order.dates?.length ? order.dates : [date ?? '']
    const detail = `${days[0]}到${days.at(-1)} 共${days.length}天`
    return { picture: order.thumbnails_v2?.w88_h75?.url ?? '', title, detail }
  }
  if (type === ProductType.hotel) {
    return { picture: img ?? '', title, detail: `${wording.stay}${base?.in_date ?? ''}到${base?.out_date ?? ''}` }
  }
  if (type === ProductType.visa && wording.visa) {
    return { title: visa_info?.title ?? '', detail: `${wording.visa}${visa_info?.sign_out_number ?? ''}个工作日出签` }
  }
  return { picture: order.thumbnails?.w82_h82?.url ?? '', title, detail: wording.ride + (date ?? '') }
}
