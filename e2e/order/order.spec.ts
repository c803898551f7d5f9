import { expect, inDays, test } from '../support/journey.ts'
import { payProvider, priceIn } from '../support/paying.ts'
import type { Traveller } from '../support/Traveller.ts'

const TOUR = '攀牙湾长尾船跳岛一日游'
/** A seeded order: the staff has confirmed it, and the trip is in four days. */
const SNORKELLING = { title: '斯米兰浮潜一日', order_id: '8800211005' }

const rows = (app: Traveller) => app.page.getByRole('article').filter({ visible: true })

/** Orders a tour, and leaves the provider's page without paying. */
async function orderWithoutPaying(app: Traveller) {
  await app.visit('/packageInfo', 1)
  const day = inDays(3)
  await app.page.getByRole('button', { name: day }).first().tap()
  await app.tap('立即预定')
  await app.sees('林小满')
  await app.tap('前往付款')
  const provider = await app.tapForTab('支付宝')
  await provider.waitForURL(/\/pay\//)
  await provider.close()
  await app.isAt('/PayWebPage')
  await app.page.evaluate(() => window.mucheng?.navigator.backToShell())
}

test('an order is paid later, confirmed by the staff, and becomes a trip', async ({ app }) => {
  await app.startLoggedIn()
  await app.tap('我的')
  await orderWithoutPaying(app)
  await app.tap('待付款')
  await expect(rows(app).first()).toContainText(/待支付\s+1[45]:\d\d/)
  const due = await priceIn(rows(app).first().getByText('应付金额'))
  await app.tapIn(rows(app).first(), '去付款')
  await payProvider(app, due, '支付宝')
  await app.back()
  await expect(rows(app)).toHaveCount(4)

  await app.operator.press('订单', TOUR, '确认订单', { '凭证说明（选填）': '八点半在酒店大堂等候' })
  await app.tap('未出行')
  await app.tap(TOUR)
  await app.sees('商家已确认，等待出行')
  await app.tap('查看凭证')
  await app.sees('八点半在酒店大堂等候')
  await app.tap('凭证照片1')
  await app.isAt('/BigImagePage')
  await app.back()
  await app.tap('确定')
  await app.tap('费用明细')
  await app.sees('总费用')

  await app.page.evaluate(() => window.mucheng?.navigator.backToShell())
  await app.tap('我的行程')
  await expect(rows(app).filter({ hasText: new RegExp(`未出行.*${TOUR}`) })).toHaveCount(1)
})

test('a payment that is made after the payment page was left shows in the list', async ({ app }) => {
  await app.startLoggedIn()
  await app.visit('/reserve/orderList', 1)
  await app.sees('去付款')
  const before = await rows(app).count()
  await app.tapIn(rows(app).first(), '去付款')
  const provider = await app.tapForTab('支付宝')
  await app.isAt('/PayWebPage')
  await app.comeBack()
  await app.sees('还没有收到付款')
  await app.tap('返回')
  await app.sees('去付款')
  await app.show('hidden')
  await provider.getByRole('button', { name: '确认支付' }).tap()
  await expect(provider.getByText('返回沐程')).toBeVisible()
  await app.show('visible')
  await app.sees('支付成功')
  await expect(rows(app)).toHaveCount(before - 1)
})

test('the list follows what the page of an order changed, and stays as it is after a mere look', async ({ app }) => {
  let loads = 0
  app.page.on('request', (request) => (loads += Number(request.url().includes('/order/mineV2'))))
  await app.startLoggedIn('/reserve/orderList')
  await app.tap(TOUR)
  await app.sees(/若未付款，订单将于\d+:\d\d后自动关闭/)
  await app.back()
  await app.tap(TOUR)
  await app.tap('取消订单')
  await app.sees('交易关闭，订单已取消')
  expect(loads).toBe(1)
  await app.back()

  const row = rows(app).filter({ hasText: TOUR })
  await app.tapIn(row, '删除订单')
  await app.tap('立即删除')
  await app.sees('删除成功')
  await expect(row).toHaveCount(0)
})

test('a refund is asked for with a photo, withdrawn, asked for again and accepted', async ({ app }) => {
  await app.startLoggedIn('/reserve/orderList', 3)
  await app.tap(SNORKELLING.title)
  await app.sees('扣除 20% 费用')
  await app.tap('申请退款')
  await app.sees('375.2元')
  await app.tap('提交申请')
  await app.sees('请输入手机号')
  await app.fill('联系电话', '13800138000')
  await app.tap('退款原因')
  await app.tap('身体不适，无法出行')
  await app.tap('确定')
  await app.tap('上传凭证')
  await app.chooseFile('选择照片')
  const photo = app.page.getByRole('button', { name: '删除第1项' })
  await expect(photo).toBeVisible()
  await app.tap('提交申请')
  await app.sees('订单正在退款，等待处理')

  await app.tap('查看退款')
  await app.sees('身体不适，无法出行')
  await expect(photo).toBeVisible()
  await app.tap('修改申请')
  await app.isAt('/me/orderInfo')
  await app.tap('取消退款')
  await app.tapIn(app.page.getByRole('dialog'), '取消退款')
  await app.sees('商家已确认，等待出行')

  await app.tap('申请退款')
  await app.fill('联系电话', '13800138000')
  await app.tap('提交申请')
  await app.sees('订单正在退款，等待处理')
  await app.tap('查看退款')
  await app.sees('修改申请')
  // Else the app hears of the refund within ten seconds, and the button is gone before the tap.
  const hearAgain = await app.holdUp('/v1/appQuery10s')
  await app.operator.press('退款', SNORKELLING.order_id, '同意退款')
  await app.tap('修改申请')
  await app.sees('已退款￥375.20')
  hearAgain()
  await app.seesNo('修改申请')
  await app.back()
  await app.back()
  await app.tap('售后/退款')
  await app.sees('已退款375.20元')
})

test('a refund is asked for though its form was left while a photo went up', async ({ app }) => {
  await app.startLoggedIn('/reserve/orderList', 3)
  await app.tap(SNORKELLING.title, '申请退款')
  await app.fill('联系电话', '13800138000')
  await app.page.route(/file.uploads/, async (upload) => {
    await app.page.waitForTimeout(4000)
    await upload.continue()
  })
  await app.tap('上传凭证')
  await app.chooseFile('选择照片')
  await app.tap('提交申请')
  await app.back()
  await app.tap('离开')
  await app.isAt('/me/orderInfo')
  await app.sees('提交成功')
  await app.sees('订单正在退款，等待处理')
})

test('a refund form opens at once, and says itself that nothing comes back', async ({ app }) => {
  await app.startLoggedIn('/reserve/orderList')
  await app.tapIn(rows(app).filter({ hasText: /套餐.*进行中/ }), '申请退款')
  await app.isAt('/OrderRefund')
  await app.sees('抱歉，该订单无法退款')
  await app.seesNo('提交申请')
})

test('a row is cancelled at once, and a review that was not written costs no request', async ({ app }) => {
  let loads = 0
  app.page.on('request', (request) => (loads += Number(request.url().includes('/order/mineV2'))))
  await app.startLoggedIn('/reserve/orderList', 1)
  const row = rows(app).filter({ hasText: TOUR })
  await app.tapIn(row, '取消订单')
  await app.sees('取消成功')
  await expect(row).toHaveCount(0)

  await app.tap('待评价')
  await app.tapIn(rows(app).first(), '去评价')
  await app.isAt('/order/packageRating')
  await app.back()
  await app.tapIn(rows(app).first(), '查看凭证')
  await app.tap('确定')
  expect(loads).toBe(3)
})

test('the tabs and the filter narrow the list, and the me tab counts the same', async ({ app }) => {
  await app.startLoggedIn('/main/main/me')
  const tabs = [
    ['待付款', '待付款'],
    ['待确认', '待确认'],
    ['未出行', '未出行'],
    ['待评价', '待评价'],
    ['退款/售后', '售后/退款'],
  ] as const
  for (const [entry, tab] of tabs) {
    const count = Number(await app.page.getByRole('button', { name: entry }).getByText(/^\d+$/).innerText())
    const [answer] = await Promise.all([app.page.waitForResponse(/mineV2/), app.tap(entry)])
    expect((await answer.json()).data.total).toBe(count)
    await expect(app.page.getByRole('tab', { selected: true })).toHaveText(tab)
    await app.back()
  }

  await app.tap('我的订单')
  await app.tap('全部')
  await app.back()
  await app.seesNo('订单类型')
  await app.tap('全部')
  await app.tap('签证')
  await expect(rows(app)).toHaveCount(8)
  await app.cut('/order/mineV2')
  await app.tap('待确认')
  await app.sees('请求错误')
  await expect(rows(app)).toHaveCount(0)
  await app.mend()
  await app.tap('请求错误')
  await app.tap('澳大利亚旅游签证')
  await app.isAt('/VisaOrderInfo')
})

test('a tap on a trip closes its menu first, and a trip that is over can be deleted', async ({ app }) => {
  await app.startLoggedIn('/me/myJourney')
  await app.tap('已出行')
  const trip = rows(app).filter({ hasText: '大象保护营' })
  await app.tapIn(trip, '更多')
  await app.tap('大象保护营')
  await app.seesNo('分享')
  await app.isAt('/me/myJourney')
  await app.tap('大象保护营')
  await app.isAt('/trip/tripDays')
  await app.back()

  await app.tapIn(trip, '更多')
  await app.tap('删除')
  await app.tap('立即删除')
  await expect(trip).toHaveCount(0)
})

test.describe('in another time zone', () => {
  test.use({ timezoneId: 'America/New_York' })

  test('an order can be paid for as long as at home', async ({ app }) => {
    await app.startLoggedIn('/reserve/orderList', 1)
    await expect(rows(app).first()).toContainText(/待支付\s+\d{1,2}:\d\d/)
  })
})
