import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'

const isInForeground = ref(true)
vi.mock('@/navigation/useForeground', () => ({ useForeground: () => () => isInForeground.value }))

test('what comes while the app is in the background can be read on the way back', async () => {
  vi.useFakeTimers()
  const { currentToast, ToastUtil } = await import('./ToastUtil')
  ToastUtil.showToast('已保存')
  vi.advanceTimersByTime(2000)
  expect(currentToast.value).toBeNull()

  isInForeground.value = false
  await nextTick()
  ToastUtil.showToast('发布失败')
  vi.advanceTimersByTime(60_000)
  isInForeground.value = true
  await nextTick()
  vi.advanceTimersByTime(1900)
  expect(currentToast.value?.text).toBe('发布失败')
  vi.advanceTimersByTime(100)
  expect(currentToast.value).toBeNull()
})
