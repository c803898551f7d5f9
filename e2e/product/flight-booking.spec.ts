import type { Locator } from '@playwright/test'
import { addDays, DateUtl } from '../../src/util/time.ts'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'
import { fillInTraveller } from '../support/travellerForm.ts'

const dayIn = (days: number, pattern = 'yyyy-MM-dd') => DateUtl.format(addDays(new Date(), days), pattern)

const top = (app: Traveller) => app.page.locator('.entry:not([inert])')
const offers = (app: Traveller) => top(app).getByRole('list', { name: '航班' }).getByRole('button')
const amount = (app: Traveller) => top(app).getByRole('status', { name: '应付金额' })

/** An adult's price, and a child's. */
const pricesOn = async (card: Locator) =>
  [...(await card.innerText()).matchAll(/￥(\d+)/g)].map(([, yuan]) => Number(yuan))

async function payAfterCheck(app: Traveller, due: number) {
  await app.tap('确认无误')
  const [tab] = await Promise.all([app.page.context().waitForEvent('page'), app.tap('微信支付')])
  await expect(tab.getByText(`￥${due}.00`)).toBeVisible()
  await tab.getByRole('button', { name: '确认支付' }).tap()
  await app.sees('支付成功')
}

async function openBooking(app: Traveller, flight: string) {
  await app.startLoggedIn()
  await app.tap('机票')
  await app.tap('搜索机票')
  await app.tap(flight)
  await app.sees('联系人信息')
}

async function hold(app: Traveller, name: string) {
  const chip = top(app).getByRole('button', { name }).first()
  await chip.scrollIntoViewIfNeeded()
  const { x = 0, y = 0 } = (await chip.boundingBox()) ?? {}
  const finger = await app.page.context().newCDPSession(app.page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 15 }] })
  return () => finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a newcomer finds the cheapest flight, logs in, adds a passenger, pays and gets a ticket', async ({ app }) => {
  await app.start()
  await app.tap('机票')
  await app.tap('搜索机票')
  await app.sees('已加载所有航班')
  await app.tap('只看直飞')
  await app.seesNo(/中转|经停/)
  await app.tap('低价优先')
  const prices = await Promise.all((await offers(app).all()).map(async (card) => (await pricesOn(card))[0] ?? 0))
  expect(prices).toEqual(prices.toSorted((one, other) => one - other))
  await expect(top(app).getByRole('button', { name: dayIn(1, 'MM-dd') })).toContainText(`￥${prices[0]}`)

  await offers(app).first().tap()
  await app.login('13900002222')
  await offers(app).first().tap()
  await app.tap('添加出行人')
  await fillInTraveller(app, '张三丰', '成人', '110101198004090011')
  await app.isAt('/PlaneInfo')
  await app.tap('张三丰')
  await app.sees('身份证:110101198004090011')
  await app.tap('前往付款')
  await app.sees('请先阅读并同意协议')
  await app.tap('我已阅读并同意')
  await app.tap('前往付款')
  await app.sees('成都-上海(单程)')
  await payAfterCheck(app, prices[0] ?? 0)

  await app.visit('/reserve/orderList')
  await app.tap('等待出票')
  await app.sees('等待机票出票,出票失败会自动退款')
  await app.seesNo('票号')
  const [number = ''] = /(?<=订单号\s*)\d+/.exec(await top(app).innerText()) ?? []
  await app.operator.press('机票', number, '出票')
  await app.tap('返回')
  await app.tap('等待出票')
  await expect(
    top(app)
      .getByRole('listitem')
      .filter({ hasText: /票号: \d{3}-\d{10}/ }),
  ).toContainText('张三丰')
})

test("the phone's city can be the start, and a pull brings the flights anew", async ({ app, page }) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.66, longitude: 104.08 })
  await app.start('/home/plane')
  await app.tap('交换城市')
  await app.tap('出发城市：上海')
  await app.tap('成都市')
  await app.tap('到达城市')
  await app.tap('北京')
  await app.tap('搜索机票')
  await app.sees('已加载所有航班')
  const [search] = await Promise.all([page.waitForRequest(/flight\/hunt/), app.swipe(offers(app).nth(2), 0, 300)])
  expect(search.postDataJSON()).toMatchObject({ fromCity: 'CTU' })
})

test('the tabs of the fare rules lead through the text, and follow it', async ({ app }) => {
  const isChosen = (name: string) =>
    expect(top(app).getByRole('tab', { name })).toHaveAttribute('aria-selected', 'true')
  await openBooking(app, '经停')
  await app.tap('行李规定')
  await top(app).getByRole('tab', { name: '退改说明' }).tap()
  await expect(top(app).getByText('退票:')).toBeInViewport({ ratio: 1 })
  await isChosen('退改说明')
  await app.scroll(-2000)
  await isChosen('机票详情')
})

test('an adult and a child fly abroad and back, and pay with a coupon from the price details', async ({ app }) => {
  await app.startLoggedIn()
  await app.tap('机票')
  await app.tap('往返')
  await app.tap('出发城市')
  await app.fill('搜索城市', '杭州')
  await app.page.keyboard.press('Enter')
  await app.tap('中国,CN,HGH')
  await app.tap('到达城市')
  await app.tap('国际')
  await app.tap('普吉')
  await app.tap('1成人0儿童')
  await app.tap('增加儿童数')
  await app.tap('确定')
  await app.tap('搜索机票')

  await app.tap('出行公告')
  await app.tap('我知道了')
  await app.tap(dayIn(4, 'MM-dd'))
  await app.sees('请重新选择往返日期')
  await expect(top(app).getByRole('button', { name: dayIn(1) })).toContainText('￥')
  await app.tap(dayIn(9))
  await app.tap('确定')
  await app.sees('请选择返程时间')
  await app.tap(dayIn(4))
  await app.tap('确定')
  await app.tap('含税总价')
  await app.sees(`返程：${dayIn(9, 'MM-dd')}`)
  const [adult = 0, child = 0] = await pricesOn(offers(app).first())
  await offers(app).first().tap()

  await app.tap('林小满 身份证')
  await app.sees('购买国际机票只能使用护照')
  await app.tap('林小满 护照')
  await app.tap('陈一诺 护照')
  await expect(amount(app)).toHaveText(`￥${adult + child}.00`)
  await app.fill('联系人邮箱', 'xiaoman@example.com')
  await app.tap('我已阅读并同意')
  await app.tap('明细')
  await app.sees(`￥${child}*1`)
  await app.tap('优惠券')
  await top(app).getByRole('article', { name: '往返机票立减券' }).getByRole('button', { name: '选择' }).tap()
  await app.sees('-100元')
  await app.tap('前往付款')
  await app.sees(`${dayIn(4, 'MM-dd')}出发`)
  await payAfterCheck(app, adult + child - 100)
  expect(await app.page.evaluate(() => window.mucheng?.navigator.backTo('/PlaneInfo'))).toBe(false)
})

test('a failed price check leaves the form as it was, and the back key asks', async ({ app }) => {
  await openBooking(app, '剩余1张')
  await app.tap('林小满 身份证')
  await app.tap('陈屿 身份证')
  await app.sees('超过了余票数量')
  await app.tap('我已阅读并同意')
  await app.tap('前往付款')
  await app.tap('确认无误')
  await app.sees('机票验舱验价失败，请重新选择航班')
  await app.tap('确定')
  await app.sees('已选乘客信息')
  await app.back()
  await app.tap('放弃')
  await app.isAt('/PlaneList')
})

test('a long press deletes a passenger with all documents, unless chosen', async ({ app }) => {
  await openBooking(app, '经停')
  await app.tap('林小满 身份证')
  let letGo = await hold(app, '林小满')
  await app.sees('请先取消选中')
  await letGo()
  letGo = await hold(app, '陈屿')
  await app.sees('删除后不可恢复')
  await letGo()
  await app.tap('立即删除')
  await app.seesNo('陈屿')
  await app.sees('身份证:440106199605210026')
})

test('the flights of another day are never shown under a day whose search failed', async ({ app }) => {
  await app.start('/home/plane')
  await app.tap('搜索机票')
  await app.sees('已加载所有航班')
  await app.cut('/flight/hunt')
  await app.tap(dayIn(2, 'MM-dd'))
  await app.sees('点击')
  await expect(offers(app)).toHaveCount(0)
  await app.mend()
  await app.tap('点击')
  await app.sees('已加载所有航班')
})
