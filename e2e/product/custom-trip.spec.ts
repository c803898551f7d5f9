import { addDays, DateUtl } from '../../src/util/time.ts'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const HOME = '/home/jp/custom_travel/customTravelHome'
const day = (fromToday: number) => DateUtl.formatYYMMDD(addDays(new Date(), fromToday))

const pages = (app: Traveller) =>
  app.page.evaluate(() =>
    window.mucheng?.navigator.entries.value.filter(({ isOpen }) => isOpen).map(({ name }) => name),
  )

async function sendRequest(app: Traveller) {
  await app.page.getByLabel('出发地').tap()
  await app.tap('广东省')
  await app.tap('广州市')
  await app.page.getByLabel('期望目的地').tap()
  await app.tap('巴厘岛')
  await app.tap('普吉岛')
  await app.tap('确定(2/5)')
  await app.page.getByLabel('游玩日期').tap()
  await app.tap(day(4))
  await app.tap(day(2))
  await app.tap('确定')
  await app.sees(`3天 | ${day(2)} 至 ${day(4)}`)
  await app.page.getByLabel('出行人数').tap()
  for (const age of ['成人', '成人', '儿童']) await app.tap(`增加${age}数`)
  await app.back()
  await app.sees('2成人;1儿童')
  await app.tap('酒店')
  await app.page.getByLabel('出行预算').pressSequentially('012000元')
  await expect(app.page.getByLabel('出行预算')).toHaveValue('12000')
  await app.tap('立即定制')
  await app.tap('查看需求订单')
  await app.isAt(HOME)
}

test('a newcomer has a trip planned, accepts it and pays from its page', async ({ app }) => {
  await app.start()
  await app.tap('定制游')
  await app.login('13900004444')
  await app.tap('定制游')
  await app.tap('立即定制')
  await sendRequest(app)
  await app.sees('待规划')

  await app.operator.press('定制游', '13900004444', '给出方案', { 总价: '11800', '优惠（选填）': '300' })
  await app.tap('待确认')
  await app.tap('查看方案')
  await app.sees('普吉岛 + 巴厘岛 3日定制方案')
  await app.tap('确定')
  await app.isAt(HOME)
  await app.tap('全部')
  await app.tap('广东省 广州市出发定制方案')
  await app.sees('等待支付订单')
  await app.tap('去付款')
  await app.tap('立即支付')
  const [provider] = await Promise.all([app.page.context().waitForEvent('page'), app.tap('支付宝')])
  await expect(provider.getByText('￥11500.00')).toBeVisible()
  await Promise.all([provider.waitForEvent('load'), provider.getByRole('button', { name: '确认支付' }).click()])
  await app.sees('支付成功')
  await app.tap('查看订单')
  await app.sees('已支付(在线支付)')
  expect(await pages(app)).toEqual(['/main', HOME])
})

test("the order's page follows a refund that is asked for, changed and withdrawn", async ({ app }) => {
  await app.startLoggedIn('/home/jp/custom_travel/customTravelOrderDetail', 2)
  await app.tap('申请退款')
  await app.fill('联系电话', '13800138000')
  await app.tap('添加照片或视频')
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), app.tap('选择照片')])
  await chooser.setFiles('public/app-icon.png')
  await app.sees('1/9')
  await app.tap('提交申请')
  await app.sees('等待平台处理')

  await app.tap('查看退款')
  await app.sees('1/9')
  await app.fill('退款说明', '假期改了')
  await app.tap('修改申请')
  await app.tap('查看退款')
  await expect(app.page.getByLabel('退款说明')).toHaveValue('假期改了')
  await app.tap('取消退款')
  await app.seesNo('等待平台处理')
  await app.tap('申请退款')
  await app.sees('提交申请')
})

test('a team request is sent, cancelled and deleted', async ({ app }) => {
  await app.startLoggedIn('/main', undefined, '13800138002')
  await app.tap('定制游')
  await app.tap('企业团建')
  await app.sees('把整个团队带到海边')
  await app.tap('立即定制')
  await app.fill('企业名称', '晴屿设计')
  await sendRequest(app)
  await app.sees('[团队定制]')
  await app.tap('取消订单')
  await app.tap('确定')
  await app.tap('删除订单')
  await app.tap('确定')
  await app.sees('暂无数据~')
})
