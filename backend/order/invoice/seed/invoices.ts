import {
  type CompanyTexts,
  companyTexts,
  HeadType,
  InvoiceGenre,
  InvoiceTitleType,
} from '../../../../src/service/model/invoiceKinds.ts'
import { addAmounts } from '../../../../src/util/money.ts'
import { jitter, nth, seededRandom } from '../../../base/seededRandom.ts'
import { DAY, HOUR, moment, newestFirst } from '../../../base/time.ts'
import { seededOrders } from '../../store.ts'

export interface KeptTitle extends CompanyTexts {
  readonly id: number
  readonly user_id: number
  readonly type: InvoiceTitleType
  readonly name: string
  readonly is_default: boolean
}

/** It holds its own copy of the title, which may be changed or deleted later. */
export interface KeptInvoice extends CompanyTexts {
  readonly id: number
  readonly user_id: number
  /** The `id` of each of its orders. */
  readonly order_ids: readonly number[]
  readonly amount: number
  readonly genre: InvoiceGenre
  readonly type: HeadType
  readonly name: string
  readonly content: string
  readonly remarks: string
  readonly email: string
  /** When it was last applied for. */
  readonly created_at: string
  readonly isIssued: boolean
}

export const USUAL_CONTENT = '旅游服务费'

const { personal, company, special } = InvoiceTitleType

const titles: [name: string, type: InvoiceTitleType][] = [
  ['杭州青禾文化传播有限公司', company],
  ['林小满', personal],
  ['杭州远帆数字科技有限公司', special],
  ['杭州拾光摄影工作室', company],
  ['陈屿', personal],
  ['杭州听涛建筑设计研究院有限公司滨江创新中心分公司', special],
  ['宁波白鹭户外用品有限公司', company],
  ['杭州云栖谷茶业有限公司', special],
  ['曾秀兰', personal],
  ['绍兴半亩塘餐饮管理有限公司', company],
  ['嘉兴橙湾电子商务有限公司', company],
  ['湖州竹里民宿管理有限公司', special],
  ['西溪周末读书会', personal],
  ['杭州小满手作工坊', company],
  ['温州南风鞋业有限公司', special],
  ['台州蓝礁潜水俱乐部有限公司', company],
  ['Emma Walker', personal],
  ['金华木棉家居有限公司', company],
  ['舟山晚汐海产贸易有限公司', special],
  ['杭州知更鸟教育咨询有限公司', company],
  ['桂雨社区业主委员会', personal],
  ['丽水山岚生态农业有限公司', company],
  ['衢州星野会展服务有限公司', special],
]

const WITHOUT_TAX_NUMBER = '杭州拾光摄影工作室'
const STREETS = ['望潮路', '桂雨街', '青芝巷', '临江大道']

function textsOf(name: string, type: InvoiceTitleType, id: number): Partial<CompanyTexts> {
  if (type === personal || name === WITHOUT_TAX_NUMBER) return {}
  const digits = (purpose: string, length: number) =>
    String(seededRandom(id, purpose, 10 ** length)).padStart(length, '0')
  const company_tax_number = `91330100MA${digits('tax', 7)}X`
  if (type === company) return { company_tax_number }
  return {
    company_tax_number,
    registered_address: `${name.slice(0, 2)}${nth(STREETS, id)} ${id * 13} 号`,
    registered_phone: `0571-80${digits('phone', 6)}`,
    bank_deposit: `海岛银行${nth(STREETS, id + 1)}支行`,
    bank_account: `3301${digits('bank', 6)}${digits('account', 6)}`,
  }
}

/** The first is the newest. */
export const seededTitles = (): KeptTitle[] =>
  titles.map(([name, type], place) => {
    const id = titles.length - place
    const texts = textsOf(name, type, id)
    return { id, user_id: 1, type, name, is_default: place === 0, ...companyTexts((key) => texts[key]) }
  })

/** The seeds of the orders name these ids. */
const applications = [
  { id: 1, title: 0, type: HeadType.company, daysAgo: 31, content: USUAL_CONTENT, isIssued: true },
  { id: 71, title: 1, type: HeadType.person, daysAgo: 1, content: '日用品', isIssued: false },
]

export function seededInvoices(): KeptInvoice[] {
  const orders = newestFirst(seededOrders())
  return applications.map(({ title, daysAgo, ...own }) => {
    const head = nth(seededTitles(), title)
    const covered = orders.filter(({ invoice_id }) => invoice_id === own.id)
    return {
      ...own,
      ...companyTexts((key) => head[key]),
      user_id: head.user_id,
      name: head.name,
      genre: InvoiceGenre.ordinary,
      order_ids: covered.map(({ id }) => id),
      amount: addAmounts(...covered.map(({ amount }) => amount)),
      remarks: '',
      email: 'xiaoman@example.com',
      created_at: moment(-daysAgo * DAY - 3 * HOUR - jitter(own.id, 'applied', HOUR)),
    }
  })
}
