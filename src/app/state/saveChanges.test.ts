import { expect, test, vi } from 'vitest'
import { noAnswer, ok } from '@/service/model/ServiceAnswer'
import { mergeChanges, mergeRows, saveChanges } from './saveChanges'

const before = { name: '林小满', phone: '138', email: 'a@example.com' }

test('who saves a change without a connection hears so, though it fails at reading the record', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  const load = async () => noAnswer('请求错误')
  const edited = { load, formOf: () => before, filledWith: before, form: before }
  const save = vi.fn()
  expect(await saveChanges(edited, save)).toMatchObject({ message: '网络已断开，请检查网络' })
  expect(save).not.toHaveBeenCalled()
  vi.unstubAllGlobals()
})

test('a change is saved within seconds, though reading the record hangs at first', async () => {
  vi.useFakeTimers()
  const load = vi.fn(async () => ok(before)).mockReturnValueOnce(new Promise(() => {}))
  const saving = saveChanges({ load, formOf: () => before, filledWith: before, form: before }, async () => ok(null))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await Promise.race([saving, 'hangs'])).toEqual(ok(null))
  vi.useRealTimers()
})

test.each([
  ['nothing', {}, { phone: '139' }, { phone: '139' }],
  ['another value', { email: 'b@example.com' }, { phone: '139' }, { email: 'b@example.com', phone: '139' }],
  ['the same value', { phone: '137' }, { phone: '139' }, { phone: '137' }],
  ['what belongs to it', { name: '林满' }, { email: 'b@example.com' }, { name: '林满', email: 'a@example.com' }],
])('who changes %s here keeps what another phone has saved', (_, here, elsewhere, saved) => {
  const form = { ...before, ...here }
  expect(mergeChanges({ ...before, ...elsewhere }, before, form, ['name', 'email'])).toEqual({ ...before, ...saved })
})

const [card, passport, permit] = [
  { type: 4, number: '3301', expires: '2030' },
  { type: 1, number: 'E88', expires: '2031' },
  { type: 2, number: 'C66', expires: '2032' },
]

test.each([
  ['added here and elsewhere', [card], [card, permit], [card, passport], [card, permit, passport]],
  ['removed here', [card, passport], [card, passport, permit], [card], [card, permit]],
  ['removed elsewhere', [card, passport], [card], [card, passport], [card]],
  [
    'corrected here and elsewhere',
    [card],
    [{ ...card, number: '3302' }],
    [{ ...card, expires: '2040' }],
    [{ ...card, number: '3302', expires: '2040' }],
  ],
  ['removed elsewhere and corrected here', [card], [], [{ ...card, expires: '2040' }], [{ ...card, expires: '2040' }]],
])('a row that was %s', (_, old, newest, here, saved) => {
  expect(mergeRows(newest, old, here, 'type')).toEqual(saved)
})
