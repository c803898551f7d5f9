import { ProductType } from '../../../src/service/model/kinds.ts'
import { mixMoods } from '../../base/mixMoods.ts'
import { picture } from '../../base/picture.ts'
import { ridesOnSale } from '../../product/ride/catalogue.ts'
import { rideCard } from '../../product/ride/products.ts'
import { lowestPriceOf, markupOf } from '../../product/tour/line.ts'
import { tours } from '../../product/tour/seed/tours.ts'

/** A tour, a ferry or a transfer, as far as the campaigns show it. */
export interface Product {
  readonly type: ProductType
  readonly id: number
  readonly name: string
  readonly cover: string
  readonly price: number
  readonly markup: number
  readonly sales: number
}

export function productsOf(type: ProductType): Product[] {
  if (type === ProductType.tour) {
    return mixMoods(tours).map((tour) => ({
      type,
      id: tour.id,
      name: tour.title,
      cover: picture(tour.picture),
      price: lowestPriceOf(tour),
      markup: markupOf(tour),
      sales: tour.sales,
    }))
  }
  return ridesOnSale()
    .filter((ride) => ride.type === type)
    .map((ride) => {
      const { min_price, markup, month_sales = 0 } = rideCard(ride)
      const { id, name, pictures } = ride
      return { type, id, name, cover: picture(pictures[0]), price: min_price, markup, sales: month_sales }
    })
}
