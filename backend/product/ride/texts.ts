/*
 * Writes the HTML for a ride's page from its own highlight and pictures, and from tips and cost
 * terms shared by all rides of its type.
 */
import type { RideInfo } from '../../../src/service/api/ride.ts'
import { ProductType } from '../../../src/service/model/kinds.ts'
import type { Whole } from '../../base/endpoint.ts'
import { photo } from '../../base/picture.ts'
import type { Ride } from './seed/plan.ts'

/**
 * Keyed by product type, so a new kind of ride needs an entry here before textsOf can serve it.
 */
const terms = {
  [ProductType.ferry]: {
    tips: [
      '请在开船前 30 分钟到达码头，出示确认单和护照。',
      '孕妇和一岁以下的婴儿不能乘坐快艇。',
      '因风浪停航时，可以免费改期或全额退款。',
    ],
    included: '船费、燃油费、码头费和救生衣',
    excluded: '国家公园门票、个人消费和小费',
  },
  [ProductType.transfer]: {
    tips: [
      '请填写准确的航班号或船班，司机按实际到达时间等候。',
      '送机建议在起飞前 4 小时出发。',
      '每位乘客可带一件 24 寸行李，超出请选更大的车型。',
    ],
    included: '车费、司机服务费、过路费和停车费',
    excluded: '超时等候费、中途绕行的费用和小费',
  },
}

/** The long texts of a ride's page. One without a price has no costs to tell yet. */
export function textsOf({
  type,
  highlight,
  pictures,
  price,
}: Ride): Pick<Whole<RideInfo>, 'feature' | 'tip' | 'b_cost'> {
  // The second picture goes into the text, as the first is already the cover; a ride with one
  // picture repeats it.
  const { tips, included, excluded } = terms[type]
  return {
    feature: `<p>${highlight}</p><p><img src="${photo(pictures[1] ?? pictures[0])}" alt="" style="width:100%"></p>`,
    tip: `<ul>${tips.map((tip) => `<li>${tip}</li>`).join('')}</ul>`,
    b_cost: price ? `<h4>费用包含</h4><p>${included}。</p><h4>费用不含</h4><p>${excluded}。</p>` : '',
  }
}
