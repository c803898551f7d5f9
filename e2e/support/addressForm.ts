import type { Traveller } from './Traveller.ts'

/** Adds an address, from the address book and back to it. */
export async function addAddress(app: Traveller, name: string) {
  await app.tap('+添加新地址')
  await app.fill('收货人', name)
  await app.fill('联系电话', '13900005555')
  await app.tap('所在地区')
  await app.tapIn(app.sheet, '浙江省', '杭州市', '西湖区')
  await app.fill('详细地址', '龙井路 8 号')
  await app.tap('保存')
  await app.sees('创建成功')
}
