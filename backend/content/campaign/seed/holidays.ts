import { ProductType } from '../../../../src/service/model/kinds.ts'
import { fromDayToDay } from '../../../base/period.ts'
import type { PictureName } from '../../../base/pictureNames.ts'

const { tour, ferry, transfer } = ProductType

export const seededHolidays = () => [{ id: 1, name: '假期去看海', ...fromDayToDay(-3, 11) }]

export const holidayCoupons = [711, 712, 713, 714, 715, 716]

interface SectionSeed {
  readonly slides: [picture: PictureName, link: string][]
  readonly groups: [name: string, type: ProductType, ids: number[]][]
}

export const holidaySections: SectionSeed[] = [
  {
    slides: [
      ['holiday-slide-islands', '/packageInfo?8'],
      ['holiday-slide-diving', '/packageInfo?2'],
    ],
    groups: [
      ['跳岛一日', tour, [1, 4, 3, 8, 16]],
      ['浮潜潜水', tour, [2, 46, 45]],
      ['住在海边', tour, [11, 47, 6, 29, 22]],
    ],
  },
  {
    slides: [['holiday-slide-sunset', '/packageInfo?18']],
    groups: [
      ['船票', ferry, [104, 101, 106, 102, 105]],
      ['机场接送', transfer, [1, 2, 3, 4]],
    ],
  },
]

/** The tours among the recommendations at the end of the page, where notes stand between them. */
export const holidayTours = [13, 27, 7, 44, 23, 10, 14, 18, 5, 26]

export const holidayRules = `
<h3>领券</h3>
<ol><li>活动期间点击“一键领取”，六张优惠券一次放入“我的优惠券”，每人限领一次。</li><li>优惠券自领取起 30 天内有效，过期不补。</li></ol>
<h3>用券</h3>
<ol><li>每单限用一张，适用的产品和门槛以券面为准。</li><li>未支付的订单取消或超时后，优惠券原路退回。</li><li>优惠券不能兑换现金，也不能转给他人。</li></ol>`
