import { expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import type { Traveller } from '@/service/api/traveller'
import * as MainService from '@/service/MainService'
import { noAnswer, SUCCESS } from '@/service/model/BaseModel'
import { checkTravellers, TravellerChoice } from './TravellerChoice'

vi.mock('@/service/MainService', () => ({ userList: vi.fn() }))

const mother: Traveller = { id: 1, name: '林小满', type: 2 }
const father: Traveller = { id: 2, name: '陈屿', type: 2 }
const child: Traveller = { id: 3, name: '陈一诺', type: 1 }

function keep(all: Traveller[]) {
  vi.mocked(MainService.userList).mockImplementation(async ({ isDefault } = {}) => ({
    code: SUCCESS,
    message: '',
    data: isDefault ? [mother] : all,
  }))
}

test('the default traveller starts out chosen, but never undoes a tap', async () => {
  keep([mother, father])
  const [patient, quick] = [new TravellerChoice(), new TravellerChoice()]
  const loading = [patient.load(), quick.load()]
  quick.toggle(father)
  await Promise.all(loading)
  expect([patient.ids, quick.ids]).toEqual([[1], [2]])
})

test('after the editor the chosen keep their places, without the deleted and the new', async () => {
  const choice = new TravellerChoice()
  for (const traveller of [child, father, mother]) choice.toggle(traveller)
  const renamed = { ...child, name: '陈依诺' }
  keep([mother, renamed, { id: 4, name: '曾秀兰' }])
  await choice.all.refresh()
  expect(choice.chosen).toEqual([renamed, mother])
})

test('who is added here comes along while there is room, and nobody else who is new', async () => {
  keep([])
  const choice = new TravellerChoice((one) => one.type === mother.type)
  await choice.all.refresh()
  for (const [isSaved, all] of [
    [undefined, [father]],
    [true, [father, mother]],
    [true, [father, mother, child]],
  ] as const) {
    vi.spyOn(navigator, 'open').mockResolvedValueOnce(isSaved)
    await choice.edit()
    keep([...all])
    await choice.all.refresh()
  }
  expect(choice.chosen).toEqual([mother])
})

test('after a lost request, too, who is added here comes along, and the default traveller stays behind', async () => {
  vi.mocked(MainService.userList).mockResolvedValue(noAnswer())
  const choice = new TravellerChoice()
  await choice.load()
  vi.spyOn(navigator, 'open').mockResolvedValueOnce(true)
  await choice.edit()
  keep([mother, father])
  await choice.all.refresh()
  await choice.load()
  expect(choice.chosen).toEqual([father])
})

test('a list that never came takes nobody away', async () => {
  const choice = new TravellerChoice()
  choice.toggle(mother)
  vi.mocked(MainService.userList).mockResolvedValue(noAnswer())
  await choice.all.refresh()
  expect(choice.ids).toEqual([1])
})

test.each([
  [[], 2, 1, '还需选择2位成人、1位儿童'],
  [[mother, child], 2, 0, '还需选择1位成人'],
  [[mother, child], 1, 0, '多选了1位儿童，请移除或增加购买数量'],
  [[child], 0, 1, '儿童须有成人同行'],
  [[mother, { id: 9 }], 1, 1, undefined],
])('%j for %d adults and %d children: %s', (chosen, adults, children, refusal) => {
  expect(checkTravellers(chosen, adults, children)).toBe(refusal)
})
