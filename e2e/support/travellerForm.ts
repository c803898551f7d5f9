import type { Traveller } from './Traveller.ts'

/** Opens the wheels of a date, and takes the day that they show at first. */
export async function chooseToday(app: Traveller, row: string) {
  await app.page.getByLabel(row).last().tap()
  await app.tap('确定')
  await app.seesNo('1901年')
}

export async function chooseVocation(app: Traveller, vocation: string) {
  await app.page.getByLabel('职业类型').tap()
  await app.tap(vocation)
}

/** Fills in the open form of a traveller, and saves it. */
export async function fillInTraveller(app: Traveller, name: string, type: '成人' | '儿童', idNumber: string) {
  await app.fill('中文姓名', name)
  await app.tap('生成拼音')
  await app.fill('身份证', idNumber)
  await chooseToday(app, '有效期')
  await app.tap(type)
  await chooseToday(app, '生日')
  await app.fill('手机号码', '13900001111')
  await app.fill('邮箱', 'family@example.com')
  await app.tap('确认保存')
}
