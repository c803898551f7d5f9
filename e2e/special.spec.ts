import { expect, test } from './journey.ts'
import type { Traveller } from './Traveller.ts'

/** The banners turn by themselves: the finger waits for its own. */
async function tapBanner(app: Traveller, name: string, page: string) {
  const banner = app.page.locator('.slide:not([inert])').getByRole('button', { name })
  await expect(async () => {
    await banner.tap({ timeout: 25_000 })
    expect(await app.page.evaluate(() => window.mucheng?.navigator.topPage?.name)).toBe(page)
  }).toPass()
}

test('from the banners a newcomer spins the wheel, finds the prize, and collects the holiday coupons', async ({
  app,
}) => {
  test.slow()
  await app.start()
  await tapBanner(app, '海岛幸运转盘', '/home/activity')
  await app.sees('您还有0次抽奖机会')
  await app.tap('抽奖')
  await app.login('13900007777')
  await app.sees('您还有3次抽奖机会')
  await app.tap('抽奖')
  await app.sees('您还有2次抽奖机会')
  const prize = await app.page.getByRole('dialog').getByRole('paragraph').innerText()
  await app.tap('确定')
  await app.tap('更多')
  await app.tap('我的中奖记录')
  await app.sees(`:${prize}`)
  await app.tap('返回')
  await app.isAt('/home/activity')
  await app.tap('返回')

  await tapBanner(app, '假期去看海', '/home/activity2')
  await app.tap('一键领取')
  await app.sees('领取成功')
  await app.tap('已领取')
  await app.sees('已经领取过了~')
  await app.visit('/me/myCoupon')
  await app.isAt('/me/myCoupon')
  await expect(app.page.locator('.entry:not([inert])')).toContainText('海景酒店券')
})

test('the lottery gives a coupon and leads to its products, page by page', async ({ app }) => {
  await app.startLoggedIn('/home/activity', 1)
  await app.tap('点击领取')
  await expect(app.page.getByRole('button', { name: '已领取' })).toBeDisabled()
  for (const last of ['TOP40', 'TOP41']) {
    await app.tap('查看更多')
    await app.sees(last)
  }
  await app.seesNo('查看更多')

  await app.cut('/special/activity/list')
  await app.tap('包船出海')
  await app.sees('点击空白处重试')
  await app.mend()
  await app.tap('点击空白处重试')
  await app.tap('立即抢')
  await app.isAt('/home/ship/info')
})

test('the hub lists what runs, and its red envelope shows how the activity went', async ({ app }) => {
  await app.startLoggedIn()
  await app.swipe(app.page.getByRole('button', { name: '机票', exact: true }), -220)
  await app.tap('限时活动')
  await app.sees(/还剩\d+份/)
  await app.tap('折扣优惠')
  await app.seesNo(/还剩\d+份/)
  await app.tap('现金红包')
  await app.tap('邀五位好友')
  await app.sees('距离活动结束还有')
  await app.tap('去邀请')
  await app.isAt('/main/share/ShareApp')

  await app.operator.press('现金红包', '邀五位好友', '结束')
  await app.visit('/home/marketingRedEnvelope', 1)
  await app.sees('未成功')
  await app.tap('返回')
  await app.operator.press('现金红包', '邀五位好友', '修改', { 总进度: '2400' })
  await app.visit('/home/marketingRedEnvelope', 1)
  await app.sees('2000/2000')
  await app.seesNo('未成功')
})
