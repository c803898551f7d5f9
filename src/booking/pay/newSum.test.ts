import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive, ref } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import { Controller } from '@/navigation/controller'
import { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { closeAtNewSum, hasNewSum, PRICE_CHANGED, watchSum } from './newSum'

const toast = vi.spyOn(ToastUtil, 'showToast')

function start() {
  const form = reactive({ day: 1, price: 399, people: 1, isOffered: true })
  const started = startController(
    class extends Controller {
      override onInit() {
        watchSum(() =>
          form.isOffered ? { sum: form.price * form.people, price: form.price, choice: form.day } : undefined,
        )
      }
    },
  )
  const change = (changes: Partial<typeof form>) => {
    Object.assign(form, changes)
    return nextTick()
  }
  return { ...started, change }
}

const told = () => toast.mock.calls.map(([words]) => words)

beforeEach(() => {
  vi.useFakeTimers()
  toast.mockClear()
})

test('a price that changes by itself is told each time, and what follows from a choice is not', async () => {
  const { change } = start()
  await change({ people: 2 })
  await change({ day: 2, price: 450 })
  expect(told()).toEqual([])
  await change({ price: 559 })
  await change({ price: 600 })
  expect(told()).toEqual([PRICE_CHANGED, PRICE_CHANGED])
})

test('under another page a price may change and change back; what it is in the end is told on the way back', async () => {
  const { change, show } = start()
  await show(false)
  await change({ price: 559 })
  await change({ price: 399 })
  await show(true)
  await show(false)
  await change({ price: 559 })
  expect(told()).toEqual([])
  await show(true)
  expect(told()).toEqual([PRICE_CHANGED])
})

test('while nobody is chosen who pays, a new price waits for the first sum', async () => {
  const { change } = start()
  await change({ people: 0 })
  await change({ price: 559 })
  expect(told()).toEqual([])
  await change({ people: 2 })
  await change({ people: 1 })
  expect(told()).toEqual([PRICE_CHANGED])
})

test('a price that was gone for a while is told if it comes back as another one', async () => {
  const { change } = start()
  await change({ isOffered: false })
  await change({ isOffered: true })
  expect(told()).toEqual([])
  await change({ isOffered: false })
  await change({ isOffered: true, price: 559 })
  expect(told()).toEqual([PRICE_CHANGED])
})

test('what the refusal of an order has told already is not told again', async () => {
  const { change } = start()
  const refusal = '应付金额已变为￥559.00，请核对后重新提交'
  ToastUtil.showToast(refusal)
  await change({ price: 559 })
  expect(told()).toEqual([refusal])
  await change({ price: 399 })
  await change({ price: 559 })
  expect(told()).toEqual([refusal, PRICE_CHANGED, PRICE_CHANGED])
})

test('a tap before the change, or before anybody can have seen it, counts for nothing', async () => {
  vi.advanceTimersByTime(1000)
  const tappedAt = performance.now()
  expect(hasNewSum(tappedAt)).toBe(false)
  const { change } = start()
  vi.advanceTimersByTime(3000)
  await change({ price: 559 })
  expect([hasNewSum(tappedAt), hasNewSum()]).toEqual([true, true])
  vi.advanceTimersByTime(600)
  expect([hasNewSum(tappedAt), hasNewSum()]).toEqual([true, false])
})

test('a new sum closes the sheet that was opened for the last one, though not while it is ordering', async () => {
  const { change } = start()
  await change({ price: 450 })
  vi.advanceTimersByTime(1000)
  const sheet = new Entry(navigator, 'sheet', undefined)
  const isOrdering = ref(true)
  closeAtNewSum(sheet, () => isOrdering.value)
  vi.advanceTimersByTime(1000)
  await change({ price: 559 })
  expect(sheet.isOpen).toBe(true)
  isOrdering.value = false
  await nextTick()
  expect(sheet.isOpen).toBe(false)
})

test('a sum that changes while the sheet is still being built closes it as well', async () => {
  const { change } = start()
  const sheet = new Entry(navigator, 'sheet', undefined)
  await change({ price: 559 })
  vi.advanceTimersByTime(50)
  closeAtNewSum(sheet, () => false)
  expect(sheet.isOpen).toBe(false)
})
