import { afterEach, expect, test, vi } from 'vitest'
import { computed, watch } from 'vue'
import { startController } from '@/app/state/testing'
import { Countdown } from '@/app/time/Countdown'
import { Controller } from './controller'

vi.mock('@/platform/phone/lifeCycle', () => ({ onForeground: () => () => {} }))

afterEach(() => vi.useRealTimers())

class Page extends Controller {
  count = 0
  heard: string[] = []
  readonly fromField = () => this.count++
  readonly countdown = new Countdown({ until: () => Date.now() + 9000, onTick: () => this.heard.push('tick') })

  override onInit() {
    watch(
      () => this.count,
      () => this.heard.push('watch'),
    )
    this.countdown.start()
  }

  override onClose() {
    this.heard.push('close')
  }

  add() {
    this.count++
  }
}

test('the screen follows a callback in a field, and a method that was handed on', () => {
  const { page, entry } = startController(Page)
  const shown = computed(() => page.count)
  const { add, fromField } = page
  expect(shown.value).toBe(0)
  add()
  expect(shown.value).toBe(1)
  fromField()
  expect(shown.value).toBe(2)
  entry.close()
})

test.each(['close', 'fail'] as const)('watchers and countdowns end with the page: %s', async (end) => {
  vi.useFakeTimers()
  const { page, entry } = startController(Page)
  async function stir() {
    page.heard = []
    page.add()
    page.countdown.start()
    await vi.advanceTimersByTimeAsync(1000)
    return new Set(page.heard)
  }
  expect(await stir()).toEqual(new Set(['tick', 'watch']))
  entry[end]()
  expect(page.heard.at(-1)).toBe('close')
  expect(await stir()).toEqual(new Set())
})
