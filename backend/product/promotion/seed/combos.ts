import { ProductType } from '../../../../src/service/model/kinds.ts'
import { type Combo, days, type WareKey } from './plan.ts'

const tour = (package_id: number): WareKey => ({ type: ProductType.tour, package_id })
const transfer = (package_id: number): WareKey => ({ type: ProductType.transfer, package_id })
const ferry = (package_id: number): WareKey => ({ type: ProductType.ferry, package_id })

const every = (index: number, discount: number) => ({ index, discount })

export const seededCombos = (): Combo[] => [
  {
    id: 1,
    ...tour(18),
    ...every(2, 85),
    gifts: [transfer(13), ferry(110), tour(15)],
    ...days(-4, 9),
    isFeatured: true,
  },
  { id: 2, ...tour(17), ...every(3, 50), gifts: [], ...days(-2, 12), isFeatured: true },
  { id: 3, ...tour(22), ...every(0, 100), gifts: [transfer(4)], ...days(-6, 6), isFeatured: true },
  { id: 4, ...tour(5), ...every(2, 70), gifts: [], ...days(-1, 14) },
  { id: 5, ...tour(11), ...every(2, 90), gifts: [], ...days(3, 20) },
  { id: 6, ...tour(9), ...every(2, 80), gifts: [transfer(9)], ...days(-10, -1) },
  { id: 101, ...ferry(105), ...every(2, 80), gifts: [transfer(21)], ...days(-3, 8), isFeatured: true },
  { id: 102, ...transfer(24), ...every(3, 75), gifts: [ferry(102), tour(7)], ...days(-2, 5) },
  { id: 103, ...ferry(108), ...every(2, 85), gifts: [], ...days(-5, 11) },
  { id: 104, ...ferry(111), ...every(2, 60), gifts: [], ...days(2, 9) },
  { id: 105, ...transfer(22), ...every(2, 50), gifts: [], ...days(-8, -2) },
]
