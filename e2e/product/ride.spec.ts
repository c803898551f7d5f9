import { expect, inDays, test } from '../support/journey.ts'
import { amountDue, pay, tapCoupon, yuan, yuanDue } from '../support/paying.ts'
import type { Traveller } from '../support/Traveller.ts'
import { fillInTraveller } from '../support/travellerForm.ts'

const TOMORROW = inDays(1)

const address = (app: Traveller, end: string) => app.page.getByRole('region', { name: end }).getByLabel('详情地址')

/** Chooses the options and tomorrow in the open sheet. */
async function choose(app: Traveller, ...options: string[]) {
  await app.tapIn(app.sheet, ...options)
  await app.sheet.getByRole('button', { name: TOMORROW }).tap()
}

test('a newcomer searches a ferry, replies to one of its reviews, and books it', async ({ app }) => {
  await app.start()
  await app.tap('船票')
  await app.tap('搜索')
  await app.fill('输入搜索内容', '皮皮岛')
  await app.page.keyboard.press('Enter')
  await app.isAt('/home/ship')
  await app.seesNo('查龙码头快艇出海')
  await app.tap('普吉岛至皮皮岛渡轮船票')

  await app.tap('全部评论')
  await app.isAt('/ShipCommentList')
  await app.tap('评论 0')
  await app.tap('我要回复')
  await app.login('13900003333')
  await app.tap('我要回复')
  await app.fill('我来说几句', '甲板上可以坐吗？')
  await app.tap('发送')
  await expect(app.sheet.getByRole('article')).toContainText(/删除.*甲板上可以坐吗？/)
  await app.back()
  await app.seesNo('全部回复')
  await app.tap('返回')

  await app.tap('立即购买')
  await app.sheet.getByRole('button', { name: '立即购买' }).tap()
  await app.sees('请先选择类型和出发日期')
  await choose(app, '普通舱', '08:30 开船')
  await app.tap('立即购买')
  await app.sees(`出发时间:${TOMORROW}`)
  await app.tap('立即支付')
  await app.sees('出行人与数量不符')
  await app.tap('添加出行人')
  await fillInTraveller(app, '张三丰', '成人', '110101198004090011')
  await app.isAt('/RideReserve')
  await app.tap('张三丰')
  await app.fill('姓名', '张三丰')
  await pay(app, '立即支付')
})

test('an airport pickup is booked with a flight, an address and a coupon', async ({ app }) => {
  await app.startLoggedIn()
  await app.tap('接送机')
  await app.tap('甲米机场至奥南海滩接送机')
  await app.tap('全部日期')
  await choose(app, '五座越野车', '接机')
  await app.tap('立即购买')

  await expect(address(app, '起始地址(接机)')).toHaveValue('甲米国际机场 1 号航站楼')
  await expect(address(app, '起始地址(接机)')).toBeDisabled()
  await app.sees('身份证：')
  await app.tap('立即支付')
  await app.sees('请输入航班信息')
  await app.fill('航班信息', 'FD3225, 14:20到达')
  await address(app, '到达地址(接机)').fill('奥南悬崖海滩度假村')

  const full = await yuanDue(app)
  await app.tap('优惠券')
  await tapCoupon(app, '更多优惠', '接送机无门槛')
  await tapCoupon(app, '我的优惠券', '接送机无门槛')
  await expect(amountDue(app)).toHaveText(yuan(full - 15))
  await app.tap('明细')
  await expect(app.page.getByRole('region', { name: '价格明细' })).toContainText(`单价￥${full.toFixed(2)}*1人`)
  await pay(app, '立即支付')

  await app.tap('查看订单')
  await app.sees('甲米机场至奥南海滩接送机')
  await app.sees((full - 15).toFixed(2))
  await app.tap('返回')
  await app.isAt('/home/transfer/info')
})

test('replies are written and deleted, and their authors reported, blocked and unblocked', async ({ app }) => {
  await app.startLoggedIn('/TransferCommentList', { id: 1 })
  await app.tap('评论 52')
  const newest = app.sheet.getByRole('article').first()
  const inNewest = (name: string) => newest.getByRole('button', { name, exact: true })

  await inNewest('回复').tap()
  await app.fill('我来说几句', '半夜到也有人接吗？')
  await app.tap('发送')
  await expect(newest).toContainText(/林小满回复.*\d{4}-\d\d-\d\d \d\d:\d\d:\d\d · 广州半夜到也有人接吗？/)
  await inNewest('删除').tap()
  await app.tap('立即删除')
  await app.seesNo('半夜到也有人接吗？')

  await inNewest('更多').tap()
  await app.tap('举报')
  await app.tap('立即举报')
  await app.sees('举报成功')
  await inNewest('更多').tap()
  await app.tap('加入黑名单')
  await expect(newest).toContainText('你已拉黑此用户')
  await inNewest('移除').tap()
  await expect(inNewest('回复')).toBeVisible()
})

test("a line's record that didn't come is asked for again when paying", async ({ app }) => {
  await app.startLoggedIn('/home/transfer/info', 5)
  await app.cut('/transfer/package/info')
  await app.tap('立即购买')
  await choose(app, '五座越野车', '送机')
  await app.tap('立即购买')
  await address(app, '起始地址(送机)').fill('奥南悬崖海滩度假村')
  await app.fill('航班信息', 'FD3226')
  await app.sees('身份证：')
  await app.mend()
  await app.tap('立即支付')
  await app.sees('请输入到达地址')
  await expect(address(app, '到达地址(送机)')).toHaveValue('甲米国际机场 1 号航站楼')

  await app.tap('明细')
  await app.back()
  await app.seesNo('价格明细')
  await app.tap('立即支付')
  await app.sees('微信支付')
})

test("a list that fails shows no other tab's products, and tries again", async ({ app }) => {
  await app.start()
  await app.cut('/transfer/pagings')
  await app.tap('船票')
  await app.sees('点击空白处重试')
  await app.tryAgain()
  await app.sees('查龙码头快艇出海')

  await app.cut('/boat/list')
  await app.tap('渡轮船票')
  await app.sees('点击空白处重试')
  await app.seesNo('查龙码头快艇出海')
  await app.tryAgain()
  await app.sees('瑶亚岛慢船船票')
})

test('a tapped tab stays lit, also when the page is too short to bring its part to the top', async ({ app }) => {
  const area = app.page.locator('.scroll-y').first()
  await app.start('/home/ship/info', 113)
  await app.sees('立即购买')
  await app.scroll(130)
  await app.tap('须知')
  await expect
    .poll(() => area.evaluate((part) => part.scrollHeight - part.clientHeight - part.scrollTop))
    .toBeLessThan(1)
  await expect(app.page.getByRole('tab', { selected: true })).toHaveText('须知')
})
