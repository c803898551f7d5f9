import { expect, test, vi } from 'vitest'
import { startController } from '@/app/state/testing'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/ServiceAnswer'
import { TravellerFormController } from './TravellerFormController'

vi.mock('@/service/MainService')

test.each([
  ['is spelt as it is typed', undefined, '张三丰', ['ZHANG', 'SAN FENG']],
  ['is spelt anew once it is corrected', ['张三丰', 'ZHANG', 'SAN FENG'], '章山丰', ['ZHANG', 'SHAN FENG']],
  ['leaves the pinyin of a passport', ['张三丰', 'CHANG', 'SAN FENG'], '章三丰', ['CHANG', 'SAN FENG']],
  ['leaves none of another name', ['张三丰', 'ZHANG', 'SAN FENG'], 'Emma Walker', ['', '']],
  ['leaves the parts of a foreign one', ['Emma Walker', 'WALKER', 'EMMA'], 'Emma Wolker', ['WALKER', 'EMMA']],
])('a name %s', async (_, stored, typed, spelling) => {
  const [name, en_surname, en_name] = stored ?? []
  vi.mocked(MainService).getVisaTypeList.mockResolvedValue(ok([]))
  vi.mocked(MainService).userInfo.mockResolvedValue(ok({ id: 1, name, en_surname, en_name }))
  const { page } = startController(TravellerFormController, stored && { id: 1 })
  await page.traveller.load()
  page.form.name = typed
  page.spellNewName()
  expect([page.form.en_surname, page.form.en_name]).toEqual(spelling)
})
