import { formatDecimal, formatFixed } from '../../src/util/money.ts'
import { addAddress } from './addressForm.ts'
import { beginTicketRequest, explainTicketRequest } from './afterSale.ts'
import { requestTrip } from './customTrip.ts'
import { expect, inDays } from './journey.ts'
import { amountDue, payProvider, priceIn, yuan } from './paying.ts'
import type { Traveller } from './Traveller.ts'
import { chooseVocation, fillInTraveller } from './travellerForm.ts'

export const [BUYER, PHONE] = ['张三丰', '13900002222']

export interface Purchase {
  readonly number: string
  /** The price on the product's page. */
  readonly amount: number
}

/** How a product's journey differs, from the first screen to the end of an order. */
export interface ProductJourney {
  /** As the invoices name it. */
  readonly product: string
  readonly orderPage: string
  /** What the list says of an order. */
  readonly states: Record<'paid' | 'refunded' | 'fulfilled', string>
  /** It ends with a review, and its page then leads to the invoices. */
  readonly isReviewed: boolean
  /** Gives a new account what the form will ask for. */
  prepare?(app: Traveller): Promise<void>
  /** From the home page to the product's. */
  open(app: Traveller): Promise<void>
  /** From the product's page until the order is paid. */
  buy(app: Traveller): Promise<Purchase>
  openList(app: Traveller): Promise<void>
  /** From the order's page until the staff has paid it all back. */
  refund(app: Traveller, purchase: Purchase): Promise<void>
  /** What the order's page says after the refund. */
  refundedWords(purchase: Purchase): string
  /** From the payment until it is travelled or received. */
  fulfil(app: Traveller, purchase: Purchase): Promise<void>
}

async function fromHome(app: Traveller, ...names: string[]) {
  await app.toTab('首页')
  await app.tap(...names)
}

/** Pays an order. Its form and the provider must both ask for the price that the product's page showed. */
async function checkOut(app: Traveller, amount: number, buttons: string[], way?: string): Promise<Purchase> {
  await expect(amountDue(app)).toHaveText(yuan(amount))
  await app.tap(...buttons)
  return { amount, number: await payProvider(app, amount, way) }
}

const byStaff =
  (table: string, ...steps: string[]) =>
  async (app: Traveller, { number }: Purchase) => {
    for (const step of steps) await app.operator.press(table, number, step)
  }

async function sendRefund(app: Traveller, shownAmount: string) {
  await app.tap('申请退款')
  await app.fill('联系电话', PHONE)
  await app.sees(shownAmount)
  await app.tap('提交申请')
  await app.sees(/等待(平台)?处理/)
}

const usual = {
  orderPage: '/me/orderInfo',
  states: { paid: '待确认', refunded: '已退款', fulfilled: '待评价' },
  isReviewed: true,
  async prepare(app) {
    await app.toTab('我的')
    await app.tap('游客信息', '添加游客')
    await chooseVocation(app, '在职人员')
    await fillInTraveller(app, BUYER, '成人', '110101198004090011')
    await app.isAt('/me/myContact')
  },
  async openList(app) {
    await app.toTab('我的')
    await app.tap('我的订单')
  },
  async refund(app, purchase) {
    await sendRefund(app, `退款金额：${formatDecimal(purchase.amount)}元`)
    await byStaff('退款', '同意退款')(app, purchase)
  },
  refundedWords: ({ amount }) => `已退款 ${yuan(amount)}`,
  fulfil: byStaff('订单', '确认订单', '开始行程', '结束行程'),
} satisfies Partial<ProductJourney>

/** Goes from a ride's page to its form, and returns the price. */
async function chooseRide(app: Traveller, ...options: string[]) {
  await app.tap('立即购买')
  await app.tapIn(app.sheet, ...options)
  const day = app.sheet.getByRole('button', { name: inDays(1) })
  const price = await priceIn(day)
  await day.tap()
  await app.tap('立即购买', BUYER)
  await app.fill('姓名', BUYER)
  return price
}

const tour: ProductJourney = {
  ...usual,
  product: '套餐',
  async open(app) {
    await app.toTab('首页')
    await app.top.getByRole('button', { name: /含午餐.*攀牙湾长尾船跳岛一日游/ }).tap()
  },
  async buy(app) {
    const day = app.top.getByRole('button', { name: inDays(3) })
    const price = await priceIn(day)
    await day.tap()
    await app.tap('立即预定', BUYER)
    return checkOut(app, price, ['前往付款'])
  },
}

const transfer: ProductJourney = {
  ...usual,
  product: '接送机',
  open: (app) => fromHome(app, '接送机', '甲米机场至奥南海滩接送机'),
  async buy(app) {
    const price = await chooseRide(app, '五座越野车', '接机')
    await app.fill('航班信息', 'FD3225, 14:20到达')
    await app.top.getByRole('region', { name: '到达地址' }).getByLabel('详情地址').fill('奥南悬崖海滩度假村')
    return checkOut(app, price, ['立即支付'])
  },
}

const ferry: ProductJourney = {
  ...usual,
  product: '包船',
  open: (app) => fromHome(app, '船票', '查龙码头快艇出海'),
  async buy(app) {
    return checkOut(app, await chooseRide(app, '双引擎快艇', '半日 4 小时', '蓝鳍船队'), ['立即支付'])
  },
}

const hotel: ProductJourney = {
  ...usual,
  product: '酒店',
  prepare: undefined,
  open: (app) => fromHome(app, '酒店', '国内·港澳台', '成都锦里听雨庭院酒店'),
  async buy(app) {
    await app.tap('夜景大床房报价')
    const room = app.top.getByRole('article', { name: '夜景大床房' })
    const price = await priceIn(room.getByRole('button', { name: '免费取消' }).first())
    await room.getByRole('button', { name: /^订/ }).first().tap()
    await app.fill('入住人', BUYER)
    await app.fill('联系手机', PHONE)
    return checkOut(app, price, ['前往支付'], `确认支付${yuan(price)}元`)
  },
}

const visa: ProductJourney = {
  ...usual,
  product: '签证',
  orderPage: '/VisaOrderInfo',
  open: (app) => fromHome(app, '签证', '日本', '日本单次旅游签证（重庆送签）'),
  async buy(app) {
    await app.isAt('/home/visa/packageInfo')
    const price = await priceIn(app.top)
    await app.tap('立即预定', BUYER, '我已认真阅读并同意')
    await app.fill('联系人', BUYER)
    await app.fill('邮箱', 'sanfeng@example.com')
    return checkOut(app, price, ['前往支付'])
  },
  fulfil: byStaff('签证', '确认订单', '已出签'),
}

const flight: ProductJourney = {
  ...usual,
  product: '机票',
  orderPage: '/PlaneOrderInfo',
  states: { paid: '等待出票', refunded: '已全部退票', fulfilled: '完成' },
  isReviewed: false,
  open: (app) => fromHome(app, '机票', '搜索机票'),
  async buy(app) {
    await app.tap('只看直飞')
    await app.seesNo(/中转|经停/)
    const offer = app.top.getByRole('list', { name: '航班' }).getByRole('button').filter({ hasNotText: '剩余' }).first()
    const price = await priceIn(offer)
    await offer.tap()
    await app.tap(BUYER, '我已阅读并同意')
    await app.fill('联系人', BUYER)
    return checkOut(app, price, ['前往付款', '确认无误'])
  },
  async refund(app, { number, amount }) {
    await app.operator.press('机票', number, '出票')
    // The list can say 等待出票 or already 已出票: these two characters are in both.
    await app.tap('返回', '出票')
    await beginTicketRequest(app, '退款/退票')
    await app.tap('选择退票乘机人和行程', BUYER, '成都', '确定')
    await explainTicketRequest(app, '退款')
    await app.sees(`实付金额：${yuan(amount)}`)
    await app.tap('提交申请')
    await app.sees('已提交退款申请')
    await app.operator.press('机票', number, '同意退票')
    await app.operator.press('机票', number, '完成退款', { 退款金额: String(amount) })
  },
  fulfil: byStaff('机票', '出票', '已乘机'),
}

const goods: ProductJourney = {
  ...usual,
  product: '商品',
  orderPage: '/home/shop/goodsOrderInfo',
  states: { ...usual.states, paid: '待发货' },
  async prepare(app) {
    await app.toTab('我的')
    await app.tap('收货地址')
    await addAddress(app, BUYER)
    await app.tap('管理', '默认地址')
  },
  open: (app) => fromHome(app, '岛上好物', '手编拉菲草遮阳帽'),
  async buy(app) {
    await app.tap('立即购买')
    await app.tapIn(app.sheet, '海盐蓝飘带', 'M 56cm')
    const price = await priceIn(app.sheet)
    await app.tap('立即购买')
    await app.sees('龙井路 8 号')
    return checkOut(app, price, [], '立即支付')
  },
  openList: (app) => fromHome(app, '岛上好物', '订单'),
  async refund(app, purchase) {
    await sendRefund(app, `实付金额：${yuan(purchase.amount)}`)
    await byStaff('商城退款', '同意退款', '打款')(app, purchase)
  },
  async fulfil(app, { number }) {
    await app.operator.press('商城发货', number, '发货', { 快递公司: '顺达快递', 快递单号: 'SD20260001' })
    await app.tap('查看订单', '确认收货')
    await app.tapIn(app.sheet, '确认收货')
    await app.sees('去评价')
  },
}

const customTrip: ProductJourney = {
  product: '定制游',
  orderPage: '/home/jp/custom_travel/customTravelOrderDetail',
  states: { paid: '已支付(在线支付)', refunded: '同意退款(线上)', fulfilled: '已完成' },
  isReviewed: false,
  open: (app) => fromHome(app, '定制游', '立即定制'),
  async buy(app) {
    await requestTrip(app)
    await app.operator.press('定制游', PHONE, '给出方案', { 总价: '11800', '优惠（选填）': '299.5' })
    await app.tap('待确认', '查看方案', '确定', '全部', '去付款')
    const amount = 11_500.5
    await app.sees(`应付价格${yuan(amount)}`)
    await app.tap('立即支付')
    return { amount, number: await payProvider(app, amount) }
  },
  openList: (app) => fromHome(app, '定制游', '定制订单'),
  async refund(app, purchase) {
    await sendRefund(app, `退款金额：${formatFixed(purchase.amount)}元`)
    await byStaff('定制游', '线上退款')(app, purchase)
  },
  refundedWords: () => '同意退款',
  fulfil: byStaff('定制游', '设为未出行', '完成'),
}

export const productJourneys = [tour, transfer, ferry, hotel, flight, customTrip, goods, visa]
