import { PNG } from 'pngjs'
import { addPersonalTitle, submitInvoice } from '../support/afterSale.ts'
import { expect, inDays, test } from '../support/journey.ts'
import { pay } from '../support/paying.ts'
import { saveBy } from '../support/saved.ts'
import type { Traveller } from '../support/Traveller.ts'
import { fillInTraveller } from '../support/travellerForm.ts'

const CENTRE = '/me/order/invoice'
const ORDERS = '/me/order/invoice/order'
const RECORDS = '/me/order/invoice/record'
const SUCCESS = '/InvoiceApplySuccessPage'

const selection = (app: Traveller) => app.page.getByRole('status', { name: '已选订单' })
const rows = (app: Traveller) => app.page.getByRole('button', { name: '订单编号' }).filter({ visible: true })

async function pickTitle(app: Traveller, name: string) {
  await app.tap('发票抬头')
  await app.tap(name)
}

async function backTo(app: Traveller, ...pages: string[]) {
  for (const page of pages) {
    await app.back()
    await app.isAt(page)
  }
}

test('a newcomer gets a tour invoiced to a company, then again to a person', async ({ app }) => {
  test.slow()
  await app.start()
  await app.login('13900002222')
  await app.visit('/packageInfo', 1)
  await app.page
    .getByRole('button', { name: inDays(3) })
    .first()
    .tap()
  await app.tap('立即预定')
  await app.tap('添加出行人')
  await fillInTraveller(app, '张三丰', '成人', '110101198004090011')
  await app.isAt('/NewReserve')
  await app.tap('张三丰')
  const number = await pay(app, '前往付款')
  for (const step of ['确认订单', '开始行程', '结束行程']) await app.operator.press('订单', number, step)

  await app.visit('/reserve/orderList')
  await app.tap('更多')
  await app.tap('申请发票')
  await app.tap('订单开票')
  await expect(selection(app)).toContainText('共1个行程')
  await app.tap('去开票')
  await app.tap('企业')
  await pickTitle(app, '添加常用发票抬头')
  await expect(app.page.getByRole('radio', { name: '个人普票' })).toBeDisabled()
  await app.fill('公司名称', '武当文化有限公司')
  await app.fill('公司税号', '91420000MA0000001X')
  await app.tap('保存')
  await expect(app.page.getByPlaceholder('填写纳税人识别号')).toHaveValue('91420000MA0000001X')
  await submitInvoice(app, 'sanfeng@example.com')
  await app.tap('查看发票进度')
  await app.sees('等待开票')
  await backTo(app, ORDERS)
  await app.sees('暂无数据~')
  await backTo(app, CENTRE, '/reserve/orderList')
  await app.tap('更多')
  await app.sees('查看发票')

  await app.operator.press('发票', '武当文化有限公司', '开具发票')
  await app.visit(CENTRE)
  await app.tap('发票记录')
  await app.tap('发票下载和重发')
  const { name, content } = await saveBy(app, '确认下载')
  expect(name).toMatch(/^\d{14}\.png$/)
  expect(PNG.sync.read(content).width).toBe(1200)
  await app.sees('下载成功')
  expect(await app.page.evaluate(async () => (await caches.open('temporary')).keys())).toEqual([])
  await app.tap('发票下载和重发')
  await app.tap('重发至邮箱')
  await app.fill('邮箱地址', 'caiwu@example.com')
  await app.tap('确认重发')
  await app.sees('已发送至邮箱')
  expect(await app.operator.fileAt('发票邮件', 'caiwu@example.com', '发票.png')).toEqual(content)

  await app.tap('订单编号')
  await app.tap('申请重开发票')
  await expect(app.page.getByRole('radio', { name: '企业', exact: true })).toBeChecked()
  await app.tap('个人/非企业')
  await addPersonalTitle(app, '张三丰')
  await submitInvoice(app, 'sanfeng@example.com')
  await backTo(app, RECORDS)
  await app.sees('待开票')
  await app.tap('订单编号')
  await app.sees('等待开票')
  await app.sees('张三丰')
})

test('a title is added and made the default, and another is deleted', async ({ app }) => {
  const title = (name: string) => app.page.getByRole('button', { name })
  await app.startLoggedIn(CENTRE)
  await app.tap('发票抬头')
  await app.tap('新增常用发票抬头')
  await app.tap('企业专票')
  for (const label of ['公司名称', '公司税号', '注册地址', '注册电话', '开户银行', '银行账户'])
    await app.fill(label, `潮汐${label}`)
  await app.tap('保存')
  await app.sees('请阅读并同意')
  await app.tap('《专用发票抬头确认书》')
  await app.tap('确定')
  await app.tap('保存')
  await app.tap('潮汐公司名称')
  await app.tap('设为默认抬头')
  await app.tap('我已认真阅读并同意')
  await app.tap('保存')
  await expect(title('默认')).toHaveText(/^潮汐公司名称/)

  await app.swipe(title('陈屿'), -150)
  await expect(app.page.getByText('陈屿')).toBeInViewport({ ratio: 1 })
  await app.page.locator('.van-swipe-cell', { hasText: '陈屿' }).getByRole('button', { name: '删除' }).tap()
  await app.sees('删除成功')
  await app.scroll(2000)
  await app.sees('衢州星野会展服务有限公司')
  await app.seesNo('陈屿')
})

test("a re-application from an order's page leaves that page under its success", async ({ app }) => {
  await app.startLoggedIn('/me/orderInfo', { type: 1, order_id: '8800211013' })
  await app.tap('更多')
  await app.tap('查看发票')
  await app.sees('3个订单')
  await app.cut('/invoice/details')
  await app.tap('申请重开发票')
  await app.sees('获取失败')
  await app.seesNo('提交电子发票')
  await app.tryAgain()
  await app.tap('电子专用发票')
  await pickTitle(app, '远帆')
  await submitInvoice(app, 'xiaoman@example.com')
  await expect.poll(() => app.openPages()).toEqual(['/me/orderInfo', SUCCESS])
  await app.tap('查看发票进度')
  await app.sees('杭州远帆数字科技有限公司')
  await app.sees('3个订单')
})

test('the orders are filtered in the drawer, and invoiced ones open their pages', async ({ app }) => {
  await app.startLoggedIn('/me/order/invoice/apply')
  await app.isAt(ORDERS)
  await app.tap('筛选', '定制游')
  await app.swipe(app.page.getByRole('heading', { name: '订单类型' }), 150)
  await app.seesNo('订单类型')
  await expect(rows(app).first()).not.toContainText('定制游')
  await app.tap('筛选', '确定')
  await expect(rows(app).first()).toContainText('定制游')
  await app.tap('全选', '去开票', '所含订单', '订单编号')
  await app.isAt('/home/jp/custom_travel/customTravelOrderDetail')
  await backTo(app, '/InvoiceIncludeOrderPage', '/me/order/invoice/apply', ORDERS)

  await app.tap('筛选', '重置', '机票', '确定', '可开票订单', '已开票订单')
  await app.seesNo('去开票')
  await expect(rows(app)).toHaveText([/机票.*已开票/])
  await app.tap('订单编号')
  await app.isAt('/PlaneOrderInfo')
})

test("what was to be printed on one order's invoice doesn't come back for another order", async ({ app }) => {
  const note = app.page.getByPlaceholder('填写备注说明')
  const openNote = async (place: number) => {
    await app.toTab('首页')
    await app.visit(ORDERS)
    await rows(app).nth(place).tap()
    await app.tap('去开票', '更多信息')
  }
  await app.startLoggedIn()
  await openNote(0)
  await note.fill('三月团建')
  for (const [place, text] of ['三月团建', ''].entries()) {
    await app.comeBack()
    await openNote(place)
    await expect(note).toHaveValue(text)
  }
})
