import type { Policy } from '../../../../src/service/api/hotel.ts'
import type { Whole } from '../../../base/endpoint.ts'

export const policies: Whole<Policy>[] = [
  { type: 'Payment', desc_cn: '房费在线支付，已含税费和服务费' },
  { type: 'Payment', desc_cn: '入住时需交押金，离店时原路退还' },
  {
    type: 'General',
    desc_cn:
      '<p><b>入住和离店</b></p><p>10:00 起办理入住，房间最迟 14:00 备妥；12:00 以前离店。请出示每位住客的有效证件。</p>' +
      '<p><b>儿童和加床</b></p><p>欢迎儿童入住。儿童（包括婴儿）也计入每间的入住人数，加床请提前联系酒店。</p>' +
      '<p><b>宠物</b></p><p>不可携带宠物，导盲犬除外。</p>',
  },
  { type: 'Supplier', desc_cn: '房价以确认订单时为准' },
]
