import { expect, inDays } from './journey.ts'
import type { Traveller } from './Traveller.ts'

export const CUSTOM_HOME = '/home/jp/custom_travel/customTravelHome'

/** Fills in the open request for a custom trip, sends it, and goes on to its list. */
export async function requestTrip(app: Traveller) {
  await app.page.getByLabel('出发地').tap()
  await app.tap('广东省')
  await app.tap('广州市')
  await app.page.getByLabel('期望目的地').tap()
  await app.tap('巴厘岛')
  await app.tap('普吉岛')
  await app.tap('确定(2/5)')
  await app.page.getByLabel('游玩日期').tap()
  await app.tap(inDays(4))
  await app.tap(inDays(2))
  await app.tap('确定')
  await app.sees(`3天 | ${inDays(2)} 至 ${inDays(4)}`)
  await app.page.getByLabel('出行人数').tap()
  for (const age of ['成人', '成人', '儿童']) await app.tap(`增加${age}数`)
  await app.back()
  await app.sees('2成人;1儿童')
  await app.tap('酒店')
  await app.page.getByLabel('出行预算').pressSequentially('012000元')
  await expect(app.page.getByLabel('出行预算')).toHaveValue('12000')
  await app.fill('联系人', '张三丰')
  await app.tap('立即定制')
  await app.tap('查看需求订单')
  await app.isAt(CUSTOM_HOME)
}
