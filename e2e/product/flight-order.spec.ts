import { beginTicketRequest, explainTicketRequest } from '../support/afterSale.ts'
import { expect, test } from '../support/journey.ts'
import { payProvider } from '../support/paying.ts'
import type { Traveller } from '../support/Traveller.ts'

const [ROUND_TRIP, ONE_TICKET] = ['8800215001', '8800215008']

const openOrder = (app: Traveller, order_id: string) => app.visit('/PlaneOrderInfo', { type: 5, order_id })

async function openAgain(app: Traveller, order_id: string) {
  await app.tap('返回')
  await app.isAt('/main')
  await openOrder(app, order_id)
}

async function askForRefund(app: Traveller, way = '去程') {
  await beginTicketRequest(app, '退款/退票')
  await app.tap('选择退票乘机人和行程')
  await app.tap('陈屿')
  await app.tap(way)
  await app.tap('确定')
  await explainTicketRequest(app, '退款')
  await app.tap('添加照片或视频')
  await app.chooseFile('选择照片')
  await app.sees('1/9')
  await app.tap('提交申请')
  await app.sees('已提交退款申请，等待客服审核')
}

test('a refund is asked for with a picture, withdrawn, asked for again and paid', async ({ app }) => {
  await app.startLoggedIn()
  await openOrder(app, ROUND_TRIP)
  await askForRefund(app)
  await app.tap('查看退款')
  await expect(app.page.getByRole('button', { name: '查看第1项' })).toBeVisible()
  await app.sees('航班延误或取消')
  await app.tap('取消退款')
  await app.tapIn(app.sheet, '取消退款')
  await app.sees('已出票,等待出行')

  await askForRefund(app)
  await app.tap('查看退款')
  // Else the app hears of the staff's step within ten seconds, and the button is gone before the tap.
  const hearAgain = await app.holdUp('/v1/appQuery10s')
  await app.operator.press('机票', ROUND_TRIP, '同意退票')
  await app.tap('取消退款')
  await app.tapIn(app.sheet, '取消退款')
  await app.sees('没有可以取消的申请')
  await expect(app.page.getByRole('button', { name: '取消退款' })).toHaveCount(0)
  hearAgain()
  await app.back()
  await app.operator.press('机票', ROUND_TRIP, '完成退款', { 退款金额: '680' })
  await openAgain(app, ROUND_TRIP)
  await app.sees('已部分退票')
  await app.tap('费用明细')
  await app.sees('-￥680.00')
  await app.back()
  await expect(app.page.getByRole('listitem').filter({ hasText: '退票已处理' })).toContainText('陈屿')

  // The tickets for the way back are still valid.
  await askForRefund(app, '返程')

  // The other traveller's way out was refunded before. That request can be looked at, but not cancelled.
  const given = app.page.getByRole('listitem').filter({ hasText: '退票已处理' })
  await given.getByRole('button', { name: '查看', exact: true }).tap()
  await app.isAt('/PlaneRefund')
  await app.sees('航班延误或取消')
  await expect(app.top).toContainText('已部分退票')
  await expect(app.top.getByRole('button', { name: '取消退款' })).toHaveCount(0)
})

test('another flight back is asked for, accepted, paid and ticketed', async ({ app }) => {
  await app.startLoggedIn()
  await openOrder(app, ROUND_TRIP)
  await beginTicketRequest(app, '改签')
  await app.tap('林小满')
  await app.tap('返程')
  await app.tap('选择新的行程')
  await app.isAt('/PlaneList')
  await app.tap('含税总价')
  await app.sees('新行程')
  const flightBack = (await app.top.innerText()).match(/\d{4}-\S+至\S+/g)?.at(-1) ?? ''
  await explainTicketRequest(app, '改签')
  await app.tap('提交申请')
  await app.tap('核对无误')
  await app.isAt('/PlaneOrderInfo')

  await app.operator.press('机票', ROUND_TRIP, '同意改签', { 差价: '100.5', 手续费: '20' })
  await openAgain(app, ROUND_TRIP)
  await app.sees('待付总价：￥120.50')
  await app.tap('改签支付')
  await payProvider(app, 120.5, '支付宝')

  await app.operator.press('机票', ROUND_TRIP, '改签出票')
  await openOrder(app, ROUND_TRIP)
  await expect(app.page.getByRole('listitem').filter({ hasText: /改签票号: \d{3}-\d{10}/ })).toContainText('林小满')
  // The other traveller keeps the flight back that was booked first.
  const whoseIsWhose = new RegExp(`林小满.*${flightBack.replace(/[()]/g, '\\$&')}.*陈屿.*返回`, 's')
  await expect(app.top).toContainText(whoseIsWhose)
  await app.tap('退改说明')
  await expect(app.sheet).toContainText(/改签后的航班.*原航班/s)
  await app.back()
  await app.visit('/reserve/orderList')
  await expect(app.top.getByRole('article').filter({ hasText: flightBack })).toContainText(whoseIsWhose)
})

test('both ways on one ticket are rebooked together, and the new flights fit the screen', async ({ app }) => {
  await app.startLoggedIn()
  await openOrder(app, ONE_TICKET)
  await beginTicketRequest(app, '改签')
  await app.tap('林小满')
  await app.tap('去程')
  await app.sees('此订单机票包含往返行程，无法单独退改去程或返程')
  await app.tap('选择新的行程')
  await app.tap('含税总价')
  await app.isAt('/PlaneListBack')
  await app.tap('含税总价')
  await app.isAt('/PlaneChange')

  const head = app.page.getByRole('button', { name: '新行程' })
  await head.evaluate((button) => button.scrollIntoView({ block: 'end' }))
  await head.tap()
  const panel = app.page.getByRole('region', { name: '航段详情' })
  await expect(panel).toContainText('返程')
  await expect(panel).toBeInViewport({ ratio: 1 })
  await panel.getByRole('button').tap()

  await explainTicketRequest(app, '改签')
  await app.tap('提交申请')
  await app.tap('核对无误')
  await app.cut('/flight/refund/argument')
  await app.tap('查看改签')
  await app.sees('航班延误或取消')
  await app.tap('取消改签')
  await app.tapIn(app.sheet, '取消改签')
  await app.sees('已出票,等待出行')
})
