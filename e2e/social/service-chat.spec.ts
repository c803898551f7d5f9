import { rows, sendPicture, write } from '../support/chat.ts'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const CHAT = '/kefu/manualCustomerService'
const WELCOME = '您好，我是沐程小助手'

async function askService(app: Traveller) {
  await app.tap('客服')
  await app.tap('在线客服')
}

async function meetAgent(app: Traveller) {
  await app.startLoggedIn()
  await app.visit(CHAT)
  await app.sees(WELCOME)
  await app.tap('人工客服')
  await app.sees('人工客服 小汐 为您服务')
}

test("a visitor logs in, comes again and gets the robot's answer to a common question", async ({ app }) => {
  await app.start()
  await askService(app)
  await app.isAt('/login')
  await app.back()
  await app.login()
  await askService(app)
  await app.tap('查看更多问题')
  // The longest answer goes into the address of one request, twice: the server must take so long an address.
  const saved = app.page.waitForResponse(/saveMessage.*isRichText/)
  await app.tap('出海要注意些什么？')
  await app.sees('返程以后')
  expect([(await saved).url().length > 16_384, (await saved).status()]).toEqual([true, 200])
  await expect(rows(app, WELCOME)).toContainText('收起')
  await rows(app, WELCOME).scrollIntoViewIfNeeded()
  await app.tap('回到底部')
  await expect(app.page.getByText('返程以后')).toBeInViewport()
  await rows(app, WELCOME).scrollIntoViewIfNeeded()
  await app.tap('儿童票按年龄还是身高算？')
  await expect(rows(app).last()).toBeInViewport()

  await app.fill('请输入消息', '订单')
  const suggestions = app.page.getByRole('list', { name: '猜你想问' })
  await expect(suggestions.locator('mark')).toHaveCount(5)
  await app.tap('订单多久能确认？')
  await app.sees('付款后 2 小时内确认')
  await expect(suggestions).toBeHidden()

  await app.tap('常见问题')
  await app.tap('· 退款多久能到账？')
  await app.sees('原路退回')
})

test('an agent reads a text and a picture, and answers', async ({ app }) => {
  await meetAgent(app)
  await app.sees('人工客服-小汐')
  await write(app, '早上几点来接？')
  await expect(rows(app, '早上几点来接？')).toContainText('已读')
  await expect(rows(app, '7:30 到酒店大堂')).toContainText('小汐')
  await sendPicture(app)
  await app.sees('图片收到了')
  await expect(rows(app).filter({ has: app.page.getByLabel('查看图片') })).toHaveText('已读')

  await app.operator.press('客服', '阿澜', '设为在线')
  await app.operator.press('客服会话', '林小满', '转给阿澜')
  await app.sees('人工客服-阿澜')
  await app.operator.press('客服', '阿澜', '设为离线')
  await app.sees('客服暂时不在线')
})

test('a tour brings its card along, and a second product comes from the favourites', async ({ app }) => {
  await app.startLoggedIn('/packageInfo', 1)
  await app.sees('攀牙湾长尾船跳岛一日游')
  await askService(app)
  await expect(rows(app, '您正在咨询以下商品：')).toContainText(/攀牙湾长尾船.*￥399起/)
  await app.tap('转人工')
  await app.sees('人工客服-小汐')

  await app.tap('商品链接')
  await app.tap('包船')
  const ferries = app.page.getByRole('dialog').getByRole('listitem')
  await expect(ferries).toHaveCount(4)
  // A second pull, while the list is still being refreshed, doesn't take the sheet along.
  for (const down of [300, 310]) await app.swipe(ferries.last(), 0, down)
  await ferries.last().getByRole('button', { name: '发送' }).tap()
  await app.sees('该内容已下线或删除')
  await ferries.first().getByRole('button', { name: '发送' }).tap()
  await app.sees('这个产品我看到了')

  // Customer service, opened from the product's page, gets its card once more in the same conversation.
  await rows(app, /￥.*已读/)
    .getByRole('button')
    .tap()
  await app.isAt('/home/ship/info')
  await app.sees('用户评价')
  await askService(app)
  await expect(rows(app, '您正在咨询以下商品：')).toHaveCount(2)
  await app.sees('人工客服-小汐')
})

test('the staff writes while they are away, and 消息 leads back to the whole conversation', async ({ app }) => {
  await meetAgent(app)
  await write(app, '你好')
  await app.sees('我在的')
  const farewell = app.page.waitForResponse(/saveMessage/)
  await app.back()
  await farewell
  const reply = '您的座位已经留好了<br>材料请发到 <visa@mucheng.cn><img src=x onerror="document.title=1">'
  await app.operator.press('客服会话', '林小满', '回复', { 内容: reply })

  await app.visit('/msg')
  await expect(app.page.getByRole('button', { name: /人工客服/ })).toContainText('1')
  await app.tap('人工客服')
  await expect(rows(app)).toContainText([WELCOME, '为您服务', '你好', '我在的', '本次服务已结束', '<visa@mucheng.cn>'])
  await expect(rows(app).locator('[onerror]')).toHaveCount(0)
  await app.sees('人工客服-小汐')
})

test('who answers an agent reaches one, and so does a question that the robot did not get', async ({ app }) => {
  await app.startLoggedIn(CHAT)
  await app.sees(WELCOME)
  await app.cut('/consults/saveMessage')
  await write(app, '发票怎么开？')
  await app.sees('发送失败，点击重发')
  await app.mend()
  await app.operator.press('客服会话', '林小满', '回复', { 内容: '您的座位已经留好了' })
  await app.sees('人工客服-小汐')
  await write(app, '几点来接？')
  await app.sees('7:30 到酒店大堂')
  await app.tap('发送失败，点击重发')
  await app.sees('行程结束后就可以开')
})

test('the card of a promotion leads to the page that it came from', async ({ app }) => {
  await app.startLoggedIn()
  for (const [page, argument, title] of [
    ['/home/combo_package/combo_package_info', { id: 1 }, '落日双体帆船晚餐'],
    ['/home/new_package/group_or_time_package/group_or_time_package_info', { id: 2, type: 2 }, '皇帝岛一日游'],
    ['/home/new_ship/info', { id: 101, promotion_type: 3 }, '皇帝岛双体帆船'],
    ['/home/new_transfer/info', { id: 104, promotion_type: 1 }, '曼谷机场至芭提雅'],
  ] as const) {
    const shown = app.page.locator('.entry').last().getByText(title).first()
    await app.visit(page, argument)
    await expect(shown).toBeVisible()
    await askService(app)
    await rows(app, title).getByRole('button').tap()
    await app.isAt(page)
    await expect(shown).toBeVisible()
  }
})
