import { expect, test, vi } from 'vitest'
import type { PackageCard } from '@/service/api/tour'
import { type BaseModel, noAnswer, ok } from '@/service/model/BaseModel'
import { SubjectTours } from './SubjectTours'

function start(wanted?: number) {
  const subjects = vi.fn(async () => ok([{ id: 1 }, { id: 2 }, { id: 3 }]))
  const tours = vi.fn(async (id: number): Promise<BaseModel<PackageCard[]>> => ok([{ id: id * 10, title: '' }]))
  const packages = new SubjectTours({ subjects, tours }, wanted)
  return { subjects, tours, packages, shown: () => packages.tours.items.map(({ id }) => id) }
}

test('a refresh keeps the chosen subject while it is there, and else turns to the first', async () => {
  const { subjects, packages, shown } = start(3)
  await packages.load()
  expect(shown()).toEqual([30])
  subjects.mockResolvedValue(ok([{ id: 1 }, { id: 2 }]))
  await packages.load()
  expect([packages.subjectId, shown()]).toEqual([1, [10]])
})

test('without subjects no tours are asked for', async () => {
  const { subjects, tours, packages } = start()
  subjects.mockResolvedValue(ok([]))
  await packages.load()
  expect(tours).not.toHaveBeenCalled()
})

test("neither a failed nor a late answer leaves another subject's tours under a tab", async () => {
  const { tours, packages, shown } = start()
  await packages.load()
  tours.mockResolvedValueOnce(noAnswer())
  await packages.choose(2)
  expect([packages.tours.state, shown()]).toEqual(['error', []])

  tours.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 0, ok([{ id: 10 }]))))
  await Promise.all([packages.choose(1), packages.choose(3)])
  expect(shown()).toEqual([30])
})
