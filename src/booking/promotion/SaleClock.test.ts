import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { AppTime } from '@/app/time/AppTime'
import { SaleClock } from './SaleClock'

vi.mock('@/platform/phone/lifeCycle', () => ({ onForeground: () => () => {} }))

const sale = { start_time: '2026-05-01 10:00:00', end_time: '2026-05-01 10:01:00' }

function serverSays(time: string) {
  AppTime.serverNow = new Date(`2026-05-01T${time}`).getTime() / 1000
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test("it counts to the start, on to the end, and stops there, by the server's clock", () => {
  serverSays('09:59:59.400')
  const clock = new SaleClock(() => sale)
  expect(clock).toMatchObject({ phase: 'coming', left: 1 })
  vi.advanceTimersByTime(600)
  expect(clock).toMatchObject({ phase: 'running', left: 60 })
  vi.advanceTimersByTime(60_000)
  expect(clock).toMatchObject({ phase: 'over', left: 0 })
  expect(vi.getTimerCount()).toBe(0)
})

test('it follows the times that a reload brings', () => {
  serverSays('10:02:00')
  const offer = ref<Partial<typeof sale>>({ start_time: sale.start_time })
  const clock = new SaleClock(() => offer.value)
  expect(clock).toMatchObject({ phase: 'running', left: 0, hasTimes: false })
  offer.value = sale
  expect(clock.phase).toBe('over')
  offer.value = { ...sale, end_time: '2026-05-01 10:02:30' }
  expect(clock).toMatchObject({ phase: 'running', left: 30 })
})
