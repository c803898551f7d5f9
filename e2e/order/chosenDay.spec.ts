import type { DatePrice } from '../../src/service/api/common.ts'
import { addDays, MINUTE } from '../../src/util/time.ts'
import { expect, inDays, test } from '../support/journey.ts'
import { amountDue, pay, yuanDue } from '../support/paying.ts'
import type { Traveller } from '../support/Traveller.ts'

/** Opens the app ten minutes before midnight. */
async function startLate(app: Traveller, name: string, argument?: unknown) {
  await app.setClock(new Date(addDays(new Date(), 1).getTime() - 10 * MINUTE))
  await app.startLoggedIn(name, argument)
}

/** Changes the days that the back end answers to a request, from now on. */
async function changeDays(app: Traveller, path: string, change: (days: DatePrice[]) => DatePrice[]) {
  await app.page.context().route(
    (url) => url.pathname.endsWith(path),
    async (route) => {
      const response = await route.fetch()
      const answer = await response.json()
      await route.fulfill({ response, json: { ...answer, data: change(answer.data) } })
    },
  )
}

/** From now on a list of days has only those that pass the test. */
const offerOnly = (app: Traveller, path: string, isOffered: (day: DatePrice) => boolean) =>
  changeDays(app, path, (days) => days.filter(isOffered))

const tapDay = (app: Traveller, date: string) => app.sheet.getByRole('button', { name: date }).tap()

async function openTomorrowsTour(app: Traveller) {
  await startLate(app, '/packageInfo', 1)
  await app.page
    .getByRole('button', { name: inDays(1) })
    .first()
    .tap()
}

const passMidnight = (app: Traveller) => app.page.clock.fastForward(11 * MINUTE)

test('a day that passes under an open form keeps its date, and another one is ordered only once it is chosen', async ({
  app,
  page,
}) => {
  await openTomorrowsTour(app)
  await app.tap('立即预定')
  await app.sees('身份证：')

  await offerOnly(app, '/package/date_price', ({ date }) => date > inDays(1))
  await passMidnight(app)
  await app.sees(`${inDays(1)}已不可预订，请重新选择日期`)
  await app.sees(`出发时间:${inDays(1)}`)
  await expect(amountDue(app)).toHaveText('暂无报价')
  await app.tap('重新选择日期')
  await tapDay(app, inDays(3))
  await app.sees(`出发时间:${inDays(3)}`)
  await app.tap('修改日期')
  await tapDay(app, inDays(2))
  await app.sees(`出发时间:${inDays(2)}`)
  const [ordered] = await Promise.all([page.waitForRequest('**/recharge/payStart'), pay(app, '前往付款')])
  expect(ordered.postDataJSON()).toMatchObject({ date: inDays(2) })
})

test('a day that passes on the page of a tour is chosen no more, nor offered by the open calendar', async ({ app }) => {
  await openTomorrowsTour(app)
  await app.sees(`出发日期:${inDays(1)}`)
  await app.tap('全部日期')
  await expect(app.sheet.getByRole('button', { name: inDays(1) })).toBeVisible()
  await offerOnly(app, '/package/date_price', ({ date }) => date > inDays(1))
  await passMidnight(app)
  await expect(app.sheet.getByRole('button', { name: inDays(1) })).toHaveCount(0)
  await app.back()
  await app.tap('立即预定')
  await app.sees('请先选择线路和日期')
})

test('a ride and its gift each ask for another day when theirs have passed', async ({ app }) => {
  await startLate(app, '/home/new_ship/info', { id: 101, promotion_type: 3 })
  await app.tap('立即预定')
  for (const name of ['皇帝岛双体帆船', '普吉机场至攀瓦角']) {
    const part = app.sheet.getByRole('region', { name })
    await part.getByRole('button', { name: '出行日期' }).tap()
    await part.getByRole('button', { name: inDays(1) }).tap()
    await part.getByRole('button', { name: '出行日期' }).tap()
  }
  await app.tap('立即购买')
  await app.sees('身份证：')
  await app.fill('航班信息', 'FD3225, 14:20到达')
  await app.page.getByRole('region', { name: '到达地址(接机)' }).getByLabel('详情地址').fill('攀瓦角落日水上屋')

  for (const path of ['/combo/offer/price', '/combo/giveaway/price'])
    await offerOnly(app, path, ({ date }) => date > inDays(1))
  await passMidnight(app)
  await expect(amountDue(app)).toHaveText('暂无报价')
  await app.tap('重新选择日期')
  await tapDay(app, inDays(2))
  await app.sees(/^赠品“普吉机场至攀瓦角.*已不可预订，请重新选择日期/)
  expect(await yuanDue(app)).toBeGreaterThan(0)
  await app.tap('重新选择日期')
  await tapDay(app, inDays(3))
  await pay(app, '立即支付')
})

test('a day that went off sale is refused once, and another that has no price for the child goes without it', async ({
  app,
}) => {
  const day = { date: inDays(0), price: 379, children_price: 200, markup: 20 }
  const tour = { id: 1, title: '攀牙湾长尾船跳岛一日游', is_children: 1 }
  await app.startLoggedIn('/NewReserve', {
    tour,
    line: { id: 1011, title: '长尾船' },
    day,
    isChild: false,
  })
  await app.sees('身份证：')
  await app.tap('增加儿童', '陈一诺', '前往付款')
  await changeDays(app, '/package/date_price', (days) => days.map((day) => ({ ...day, children_price: null })))
  await app.tapForTab('微信支付')
  await app.sees('该日期不可预订')
  await app.sees(`${inDays(0)}已不可预订，请重新选择日期`)
  await app.tap('重新选择日期')
  await tapDay(app, inDays(1))
  await app.sees(`${inDays(1)}暂无儿童报价，请重新选择日期`)
  await app.tap('减少儿童', '陈一诺')
  await pay(app, '前往付款')
})
