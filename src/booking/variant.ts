// The local back end prices its goods by this, too. It can resolve imports by "@/" only if they bring types alone.
import type { Variant } from '@/service/api/shop'

/** What one piece costs, as the back end wrote it. */
export const unitPriceOf = ({
  price,
  discount_price,
}: Pick<Variant, 'price' | 'discount_price'>): string | undefined =>
  Number(discount_price) > 0 ? discount_price : price

/** "颜色:靛蓝, 尺码:均码" */
export const variantText = ({ sku_name }: Pick<Variant, 'sku_name'>): string =>
  (sku_name ?? [])
    .map(({ format, stats }) => `${format ?? ''}:${stats ?? ''}`)
    .join(', ')
    .replace(/[()]/g, '')
